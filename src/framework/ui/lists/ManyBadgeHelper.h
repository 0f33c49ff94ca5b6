/*
 * Declares a node that takes an object and feeds one number to another node.
 */
#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// Adds several counts up for one badge.
class ManyBadgeHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Object; }
    void BindObject(const Json& object) override;

private:
    std::vector<std::string> keys;
    // Any node will do, as it only receives SetValue.
    Ref<NodeHelper> badgeHelper;
};

}
