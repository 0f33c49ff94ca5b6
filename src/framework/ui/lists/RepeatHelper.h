#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// As many copies of an object as its number says.
class RepeatHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Int; }
    void BindInt(int32_t value) override;

private:
    Ref<::SceneObject> item;
    int32_t number = 0;

    std::vector<Ref<::SceneObject>> list;
};

}
