/*
 * Fills a compact bar that is put together from time, health, icon, heat and mode. Either Init of
 * SimpleBar first goes through ShowIcon, which shows the icon and hides heat and mode. SetHot and
 * SetMode bring those two back when there is something to show, so they belong after Init. The
 * smaller classes only pass their value on to a helper or an image.
 */
#include "game/battlefield/bars/SimpleBar.h"

#include "engine/view/ui/graphics/Image.h"
#include "framework/ui/NodeHelper.h"

const FieldTable& SimpleTimeBar::Fields()
{
    static const FieldTable table = FieldTable::Of<SimpleTimeBar>("SimpleTimeBar")
                                        .Add("ShowHelper", &SimpleTimeBar::ShowHelper, "Gets the time")
                                        .Add("DateHelper", &SimpleTimeBar::DateHelper, "Gets the time too");
    return table;
}

void SimpleTimeBar::Init(int32_t time) const
{
    // Both helpers get the same number.
    ShowHelper->SetValue(time);
    DateHelper->SetValue(time);
}

const FieldTable& SimpleHealthBar::Fields()
{
    static const FieldTable table = FieldTable::Of<SimpleHealthBar>("SimpleHealthBar")
                                        .Add("start", &SimpleHealthBar::start, "The colour without health")
                                        .Add("end", &SimpleHealthBar::end, "At full health")
                                        .Add("health", &SimpleHealthBar::health, "The fill");
    return table;
}

void SimpleHealthBar::SetHealth(float h) const
{
    health->SetFill(h);
    // Each channel, alpha included, is blended by the same h that sets the fill. At 0 the colour
    // is start, at 1 it is end, and at 0.25 it is a quarter of the way from start to end.
    health->SetColor(
        {Lerp(start.r, end.r, h), Lerp(start.g, end.g, h), Lerp(start.b, end.b, h), Lerp(start.a, end.a, h)});
}

const FieldTable& SimpleHotBar::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SimpleHotBar>("SimpleHotBar").Add("hot", &SimpleHotBar::hot, "The fill");
    return table;
}

void SimpleHotBar::SetHot(float h) const
{
    hot->SetFill(h);
}

const FieldTable& SimpleModeBar::Fields()
{
    static const FieldTable table = FieldTable::Of<SimpleModeBar>("SimpleModeBar")
                                        .Add("helper", &SimpleModeBar::helper, "Gets the mode's key");
    return table;
}

void SimpleModeBar::Init(std::string_view key) const
{
    helper->SetValue(key);
}

const FieldTable& SimpleBar::Fields()
{
    static const FieldTable table = FieldTable::Of<SimpleBar>("SimpleBar")
                                        .Add("SimpleTimeBar", &SimpleBar::SimpleTimeBar, "The time")
                                        .Add("SimpleHealthBar", &SimpleBar::SimpleHealthBar, "The health")
                                        .Add("SimpleIconBar", &SimpleBar::SimpleIconBar, "The icon")
                                        .Add("SimpleHotBar", &SimpleBar::SimpleHotBar, "The heat")
                                        .Add("SimpleModeBar", &SimpleBar::SimpleModeBar, "The mode");
    return table;
}

void SimpleBar::ShowIcon(std::string_view key) const
{
    // This also clears the icon's selection, since SimpleIconBar's Init calls Cancel.
    SimpleIconBar->Init(key);
    SimpleIconBar->Show();
    // A bar used before may still show heat or a mode; they stay hidden until SetHot or SetMode is
    // called.
    SimpleHotBar->Hide();
    SimpleModeBar->Hide();
}

void SimpleBar::Init(std::string_view key) const
{
    ShowIcon(key);
    SimpleTimeBar->Hide();
    // Health has to be asked for with ShowHealth after this overload.
    HideHealth();
}

void SimpleBar::Init(std::string_view key, int32_t time) const
{
    // Unlike the other overload this leaves the health alone, so a bar that was showing it goes on
    // doing so.
    ShowIcon(key);
    SimpleTimeBar->Init(time);
    SimpleTimeBar->Show();
}

void SimpleBar::SetHot(float h) const
{
    SimpleHotBar->Show();
    SimpleHotBar->SetHot(h);
}

void SimpleBar::SetMode(std::string_view key) const
{
    SimpleModeBar->Show();
    SimpleModeBar->Init(key);
}
