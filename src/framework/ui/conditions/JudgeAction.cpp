/*
 * Supplies the names of the judgements and the comparison with the clock.
 */
#include "framework/ui/conditions/JudgeAction.h"

#include "framework/core/texts/DateTools.h"

namespace Qel {

std::span<const EnumName> NamesOf(JudgeAction)
{
    // Each number must match its enumerator in JudgeAction.
    static constexpr EnumName names[] = {{0, "Equal"},       {1, "UnEqual"},  {2, "GreaterOrEqual"},
                                         {3, "LessOrEqual"}, {4, "Greater"},  {5, "Less"},
                                         {6, "Timer"},       {7, "CountDown"}};
    return names;
}

bool JudgeTime(JudgeAction judge, int64_t seconds)
{
    const int64_t now = DateTools::GetNowTime();
    // Both tests are strict: at exactly the given second neither holds.
    return judge == JudgeAction::Timer ? now < seconds : judge == JudgeAction::CountDown && now > seconds;
}

}
