/*
 * Gives a panel its own state and common ways to change it. Both forms of Set write first and then
 * refresh the part of the page under the panel's key.
 */
#include "screens/PagePanel.h"

PagePanel::PagePanel(Qel::BasePage& page, std::string key, const StateKeys& keys)
    : page(page), state(PageKeys::InitState(keys)), key(std::move(key))
{
}

void PagePanel::Set(std::string_view name, Json value)
{
    state.Set(name, std::move(value));
    Refresh();
}

void PagePanel::Set(std::initializer_list<Json::Member> members)
{
    // The members are written before the one refresh, so it shows them together.
    for (const auto& [name, value] : members)
        state.Set(name, value);
    Refresh();
}

void PagePanel::Refresh()
{
    page.RefreshChildUI(key);
}

void PagePanel::BindShow(const std::string& eventKey, const std::string& flag)
{
    page.OnClick(eventKey, [this, flag] { Set(flag, true); });
    page.OnEvent(eventKey, Qel::UIEvent::Close, [this, flag] { Set(flag, false); });
}

void PagePanel::OnEvents(const std::string& eventKey, std::initializer_list<Qel::UIEvent> events,
                         const std::function<void()>& handler)
{
    // Each registration keeps its own copy of handler, so the caller's may end.
    for (const Qel::UIEvent event : events)
        page.OnEvent(eventKey, event, [handler] { handler(); });
}
