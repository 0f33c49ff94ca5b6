/*
 * Gives the easing curves and loop modes their names and works out eased values. One table holds
 * name and function of each curve, and the enum value is the index into it, so the names for
 * authored data and the curve that is run come from the same row. Follow picks the function by
 * that index and is what a running tween calls for its value. Loop modes have only names here,
 * since the tween itself repeats or turns back before it asks for a value.
 */
#include "engine/view/motion/TweenEase.h"

#include "engine/view/motion/Ease.h"

#include <array>

namespace {

struct Curve
{
    std::string_view name;
    float (*follow)(float start, float end, float value);
};

// Ease::punch takes the distance instead of both ends, so this fits it to the signature of the
// table. From 2 to 5 it is called with 3, and the result is added to 2.
float Punch(float start, float end, float value)
{
    return start + Ease::punch(end - start, value);
}

// The order must be that of TweenEase: linear stands at index 21 and has the number 21. Swapping
// two rows compiles and gives tweens the wrong curve, as only the count is checked.
constexpr Curve curves[] = {{"easeInQuad", Ease::easeInQuad},
                            {"easeOutQuad", Ease::easeOutQuad},
                            {"easeInOutQuad", Ease::easeInOutQuad},
                            {"easeInCubic", Ease::easeInCubic},
                            {"easeOutCubic", Ease::easeOutCubic},
                            {"easeInOutCubic", Ease::easeInOutCubic},
                            {"easeInQuart", Ease::easeInQuart},
                            {"easeOutQuart", Ease::easeOutQuart},
                            {"easeInOutQuart", Ease::easeInOutQuart},
                            {"easeInQuint", Ease::easeInQuint},
                            {"easeOutQuint", Ease::easeOutQuint},
                            {"easeInOutQuint", Ease::easeInOutQuint},
                            {"easeInSine", Ease::easeInSine},
                            {"easeOutSine", Ease::easeOutSine},
                            {"easeInOutSine", Ease::easeInOutSine},
                            {"easeInExpo", Ease::easeInExpo},
                            {"easeOutExpo", Ease::easeOutExpo},
                            {"easeInOutExpo", Ease::easeInOutExpo},
                            {"easeInCirc", Ease::easeInCirc},
                            {"easeOutCirc", Ease::easeOutCirc},
                            {"easeInOutCirc", Ease::easeInOutCirc},
                            {"linear", Ease::linear},
                            {"spring", Ease::spring},
                            {"easeInBounce", Ease::easeInBounce},
                            {"easeOutBounce", Ease::easeOutBounce},
                            {"easeInOutBounce", Ease::easeInOutBounce},
                            {"easeInBack", Ease::easeInBack},
                            {"easeOutBack", Ease::easeOutBack},
                            {"easeInOutBack", Ease::easeInOutBack},
                            {"easeInElastic", Ease::easeInElastic},
                            {"easeOutElastic", Ease::easeOutElastic},
                            {"easeInOutElastic", Ease::easeInOutElastic},
                            {"punch", Punch}};
// Relies on punch being the last value of the enum: 32 + 1 makes the 33 rows.
static_assert(std::size(curves) == size_t(TweenEase::punch) + 1);

}

std::span<const EnumName> NamesOf(TweenEase)
{
    // Built at the first call and kept, because the returned span only points into it.
    static const auto names = [] {
        std::array<EnumName, std::size(curves)> list;
        for (size_t i = 0; i < list.size(); i++)
            list[i] = {int(i), curves[i].name};
        return list;
    }();
    return names;
}

std::span<const EnumName> NamesOf(TweenLoop)
{
    static constexpr EnumName names[] = {{0, "none"}, {1, "loop"}, {2, "pingPong"}};
    return names;
}

float Follow(TweenEase ease, float start, float end, float value)
{
    // A negative number turns into a huge one here, so the single comparison below catches both
    // ends: -1 and 33 are both linear.
    const size_t index = size_t(ease);
    return (index < std::size(curves) ? curves[index].follow : Ease::linear)(start, end, value);
}
