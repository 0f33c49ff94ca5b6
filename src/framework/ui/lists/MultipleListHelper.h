#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// Fixed slots, filled by position from an array or by their keys from an object.
class MultipleListHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    // For owners whose slots come and go.
    void AddSlot(NodeHelper& slot) { list.emplace_back(&slot); }
    void RemoveSlot(const NodeHelper* slot)
    {
        std::erase_if(list, [slot](const auto& listed) { return listed.Get() == slot; });
    }

protected:
    BindDataType bindDataType() const override { return dataType; }
    void BindList(const Json& array) override;
    void BindObject(const Json& object) override;

private:
    void Fill(NodeHelper& slot, const Json& element);

    std::vector<Ref<NodeHelper>> list;
    BindDataType dataType = BindDataType::List;
};

}
