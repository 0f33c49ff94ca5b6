#pragma once

#include "engine/base/Lifetime.h"
#include "framework/ui/BasePage.h"
#include "screens/PageKeys.h"

// A component of a page, with its own slice of the page state. The root page adds it in InitComponents:
//
//     common = &PagePanel::Add<CommonComponent>(page);
//     guide = &PagePanel::Add<GuideComponent>(page, *common);
//
// The page owns it, so handlers that the page keeps may capture `this`. A callback that anybody else keeps,
// such as a reply, goes through life.Guard.
class PagePanel : public Qel::NodeComponent
{
public:
    template <std::derived_from<PagePanel> Panel, class... Args>
    static Panel& Add(Qel::BasePage& page, Args&&... arguments)
    {
        const auto panel = std::make_shared<Panel>(page, std::forward<Args>(arguments)...);
        page.RegisterComponent(panel, panel->State());
        return *panel;
    }

    std::string GetKey() const final { return key; }
    const Json& State() const { return state; }
    // An override calls it too.
    void OnDestroy() override { life.End(); }

protected:
    PagePanel(Qel::BasePage& page, std::string key, const StateKeys& keys);

    // Writes members of the state and refreshes the panel.
    void Set(std::string_view name, Json value);
    void Set(std::initializer_list<Json::Member> members);
    void Refresh();
    // A click on the event key raises the flag, and its Close lowers it.
    void BindShow(const std::string& eventKey, const std::string& flag);
    // The same handler for several events of one key.
    void OnEvents(const std::string& eventKey, std::initializer_list<Qel::UIEvent> events,
                  const std::function<void()>& handler);

    Qel::BasePage& page;
    const Json state;
    Lifetime life;

private:
    const std::string key;
};
