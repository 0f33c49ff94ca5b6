#pragma once

#include "framework/ui/conditions/CompareHelper.h"

namespace Qel {

// Binds its children only while its condition holds.
class SatisfyHelper : public CompareHelper
{
public:
    static const FieldTable& Fields();

    void Show() override { SetChildData(data); }
};

}
