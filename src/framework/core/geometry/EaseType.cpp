/*
 * Lists the names of the easing curves with their numbers, 0 to 32.
 */
#include "framework/core/geometry/EaseType.h"

namespace Qel {

// The parameter has no name because only its type counts: it selects this overload.
std::span<const EnumName> NamesOf(EaseType)
{
    // Static, so that the returned span still points at living data after the call. Number and
    // name must stay in step with EaseType, whose values MathTools::Compute uses in arithmetic.
    static constexpr EnumName names[] = {
        {0, "linear"},         {1, "spring"},          {2, "punch"},
        {3, "easeInQuad"},     {4, "easeOutQuad"},     {5, "easeInOutQuad"},
        {6, "easeInCubic"},    {7, "easeOutCubic"},    {8, "easeInOutCubic"},
        {9, "easeInQuart"},    {10, "easeOutQuart"},   {11, "easeInOutQuart"},
        {12, "easeInQuint"},   {13, "easeOutQuint"},   {14, "easeInOutQuint"},
        {15, "easeInSine"},    {16, "easeOutSine"},    {17, "easeInOutSine"},
        {18, "easeInExpo"},    {19, "easeOutExpo"},    {20, "easeInOutExpo"},
        {21, "easeInCirc"},    {22, "easeOutCirc"},    {23, "easeInOutCirc"},
        {24, "easeInBounce"},  {25, "easeOutBounce"},  {26, "easeInOutBounce"},
        {27, "easeInBack"},    {28, "easeOutBack"},    {29, "easeInOutBack"},
        {30, "easeInElastic"}, {31, "easeOutElastic"}, {32, "easeInOutElastic"}};
    return names;
}

}
