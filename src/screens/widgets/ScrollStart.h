#pragma once

#include "framework/ui/NodeHelper.h"

// Hands its data on to the nodes below. Once "setKey" finds another key in it, another thing is shown, and
// the scroll view beside it begins anew.
class ScrollStart final : public Qel::NodeHelper
{
public:
    static const FieldTable& Fields();

    void SetData(const Json& object) override;
};
