/*
 * Gives the text names of the UI events, for code that needs them as words instead of numbers.
 */
#include "framework/ui/UIEvent.h"

namespace Qel {

std::span<const EnumName> NamesOf(UIEvent)
{
    // Each number has to equal the enumerator's value in the header; nothing here checks it, so
    // change both together. Static storage keeps the returned span valid after the call.
    static constexpr EnumName names[] = {
        {0, "None"},         {1, "PullUp"},     {2, "PullDown"}, {3, "End"},     {4, "Start"},
        {5, "Open"},         {6, "Close"},      {7, "Show"},     {8, "Hide"},    {9, "Submit"},
        {10, "Confirm"},     {11, "Cancel"},    {12, "Enter"},   {13, "Move"},   {14, "Leave"},
        {15, "TimeOut"},     {16, "Win"},       {17, "Lose"},    {18, "Down"},   {19, "Up"},
        {20, "Switch"},      {21, "Create"},    {22, "Del"},     {23, "Select"}, {24, "Click"},
        {25, "DoubleClick"}, {26, "LongPress"}, {27, "Touch"},   {28, "Edit"},   {29, "Ok"},
        {30, "Refresh"},     {31, "Receive"},   {32, "Buy"},     {33, "Sell"},   {34, "Exchange"},
        {35, "Join"},        {36, "Back"},      {37, "Add"},     {38, "Reduce"}, {39, "Ad"},
        {40, "Free"},        {41, "Change"},    {42, "Drag"},    {43, "Drop"},   {44, "Upgrade"},
        {45, "Next"},        {46, "Prev"}};
    return names;
}

}
