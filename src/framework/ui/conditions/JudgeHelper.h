/*
 * Declares a node whose Bind overrides choose the two operands, whose Judge methods compare them
 * and whose Tell hands on the result.
 */
#pragma once

#include "framework/ui/NodeHelper.h"
#include "framework/ui/conditions/JudgeAction.h"

namespace Qel {

// Compares its value, or two values of the data, and gives the verdict to every child.
class JudgeHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    // Without a data key the node takes all kinds, because the two values are then picked by path
    // and dataType only says how JudgeBoth reads them.
    BindDataType bindDataType() const override { return dataKey.IsEmpty() ? BindDataType::All : dataType; }
    void BindText(std::string_view text) override;
    void BindFloat(float value) override;
    // Compared with bBool even when withKey is set.
    void BindBool(bool value) override { Tell(JudgeEqual(judge, value, bBool)); }
    void BindInt(int32_t value) override;
    void BindDouble(double value) override;
    // The length is what counts: a list of 3 equals a bInt of 3. The key is not consulted here
    // either.
    void BindList(const Json& array) override { Tell(JudgeInt(int32_t(array.Count()), bInt)); }
    void BindObject(const Json& object) override;

private:
    bool JudgeInt(int32_t a, int32_t b) const;
    bool JudgeBoth(const Json& a, const Json& b) const;
    void Tell(bool verdict);

    BindDataType dataType = BindDataType::Bool;
    JudgeAction judge = JudgeAction::Equal;
    SelectKey computeAKey;
    SelectKey computeBKey;
    bool withKey = false;
    std::string bString;
    float bFloat = 0;
    bool bBool = false;
    int32_t bInt = 0;
    double bDouble = 0;
};

}
