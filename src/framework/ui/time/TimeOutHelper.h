#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {
class DateHelper;
}

// While its value is true, a date widget ticks with the time-out sound.
class TimeOutHelper : public Qel::NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    Qel::BindDataType bindDataType() const override { return Qel::BindDataType::Bool; }
    void BindBool(bool value) override;

private:
    Ref<Qel::DateHelper> date;
    std::vector<Ref<Qel::NodeHelper>> list;
};
