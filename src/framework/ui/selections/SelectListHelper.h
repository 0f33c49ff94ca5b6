#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

class SwitchHelper;

// A switch for each element of an array, and which of them are on.
class SelectListHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    // What an entry reports.
    void ChangeSelect(int32_t position, bool selected);

protected:
    BindDataType bindDataType() const override { return BindDataType::List; }
    void BindList(const Json& array) override;

private:
    void SetCount(size_t count);

    Ref<::SceneObject> item;
    bool simple = false;
    SelectKey selectKey;

    Json actionList = Json::Array(); // of several: the page state's own
    std::vector<Ref<SwitchHelper>> list;
};

}
