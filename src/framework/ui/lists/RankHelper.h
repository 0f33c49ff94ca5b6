#pragma once

#include "framework/ui/NodeHelper.h"

class Label;

namespace Qel {

// A medal for the first three places, the number for all others.
class RankHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Int; }
    void BindInt(int32_t value) override;

private:
    Ref<::SceneObject> first;
    Ref<::SceneObject> second;
    Ref<::SceneObject> thrid;
    Ref<::Label> text;
};

}
