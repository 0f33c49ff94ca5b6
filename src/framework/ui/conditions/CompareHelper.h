/*
 * Declares a base that leaves the effect of a comparison to its subclasses: the bound value
 * reaches a Bind method, and the verdict ends in Show or Hide.
 */
#pragma once

#include "framework/ui/NodeHelper.h"
#include "framework/ui/conditions/JudgeAction.h"

namespace Qel {

// Compares its value and shows or hides by the verdict: the base of what appears under a condition.
class CompareHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    virtual void Show() {}
    virtual void Hide() {}

protected:
    BindDataType bindDataType() const override { return dataType; }
    void BindText(std::string_view text) override;
    void BindFloat(float value) override;
    void BindBool(bool value) override { Decide(JudgeEqual(judge, value, true)); }
    void BindInt(int32_t value) override;
    void BindDouble(double value) override;
    void BindList(const Json& array) override;
    void BindObject(const Json& object) override;

private:
    void Decide(bool holds);
    void DecideNumber(double value, int32_t other, bool holds);

    // By default a bound true shows and false hides.
    BindDataType dataType = BindDataType::Bool;
    JudgeAction judge = JudgeAction::Equal;
    bool withKey = false;
    // Kept as text and parsed at each comparison, since the kind of number depends on dataType.
    std::string judgeValue;
};

}
