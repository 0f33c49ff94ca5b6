/*
 * Leads the player through guides step by step and keeps the counts on badges. A guide is a list
 * in the state with an index: Show starts it, the click events move it through Change, and End
 * hides it and calls the stored callback. Badge counts arrive as messages and stand under keys
 * with dashes; RollUp passes a difference on to the parent keys as well. ChangeBadge also stores
 * the time, by which InitData knows which daily badges are due again.
 */
#include "screens/dialogs/GuideComponent.h"

#include "engine/run/TimedCalls.h"
#include "framework/core/messages/RefData.h"
#include "framework/core/messages/UIKey.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/core/texts/DateTools.h"
#include "framework/shell/Game.h"
#include "game/records/definitions/AccountRows.h"
#include "game/records/schema/Define.h"

#include <algorithm>

namespace project::core::Component {

namespace CacheTools = Qel::CacheTools;

namespace {

constexpr const char* badgeRefreshKey = "refreshBadge";

StateKeys GuideKeys()
{
    return {
        {"badge", "引导BADGE", Json::Object()},
        {"tipShow", "引导提示显示"},
        {"dialogueShow", "引导对白显示"},
        {"teachShow", "引导教学显示"},
        {"index", "引导索引"},
        {"list", "引导列表"},
        {"force", "引导强制"},
        {"last", "引导结束"},
        {"textShow", "引导Text显示"},
        {"arrowShow", "引导Arrow显示"},
    };
}

// The parents from the top, then the key itself. Its third level may be an id, with dashes of its own.
std::vector<std::string> BadgeChain(const std::string& key)
{
    // Only the first two dashes cut, so "a-b-c-d" gives "a", "a-b" and "a-b-c-d". A key without a
    // dash gives just itself.
    constexpr size_t parents = 2;
    std::vector<std::string> chain;
    for (size_t dash = key.find('-'); dash != std::string::npos && chain.size() < parents;
         dash = key.find('-', dash + 1))
        chain.push_back(key.substr(0, dash));
    chain.push_back(key);
    return chain;
}

}

const GuideComponent::Message& GuideComponent::Message::Ids()
{
    static const Message ids;
    return ids;
}

GuideComponent::GuideComponent(Qel::BasePage& page, CommonComponent& /*common*/)
    : PagePanel(page, "guide", GuideKeys())
{
}

void GuideComponent::RegisterRefData()
{
    PageKeys::AddPanel("guide", "Guide组件", GuideKeys());
    Qel::RefData::AddRef(Qel::UIKey::REFRESH_KEY, badgeRefreshKey, "刷新BADGE");
    PageKeys::AddEvents("引导", {{"guideShow", "显示"},
                                 {"guideNext", "下一个"},
                                 {"guidePrev", "上一个"},
                                 {"guideChange", "变更"},
                                 {"guideClose", "关闭"},
                                 {"guideClick", "点击"}});
    Define::AddRef(Corvane::GuideInfo::fields());
    Define::AddRef(Corvane::GuideItem::fields());
}

void GuideComponent::OnInit()
{
    BindSequences();
    BindBadges();
}

void GuideComponent::BindBadges()
{
    const Message& ids = Message::Ids();
    page.Receive(ids.Clear, [this](const std::string& key) { ClearBadge(key); });
    page.Receive(ids.Add, [this](const std::string& key) { AddBadge(key); });
    page.Receive(ids.Reduce, [this](const std::string& key) { ReduceBadge(key); });
    page.Receive(ids.Set,
                 [this](const Json& badge) { SetBadge(badge["key"].ToText(), badge["value"].ToInt()); });
    page.Receive(ids.Init,
                 [this](const Json& badge) { InitBadge(badge["key"].ToText(), badge["value"].ToInt()); });
}

void GuideComponent::InitData()
{
    // A badge never changed has the time 0 and so counts as due. InitBadge is used because it
    // leaves the stored time alone; ChangeBadge would write today's time, and the badge would be
    // missing after a restart on the same day.
    for (const char* key : {"exchange", "raffle", "sign"})
        if (!Qel::DateTools::IsToday(CacheTools::GetVal(GetBadgeKey(key), 0, CacheTools::Store::Player)))
            InitBadge(key, 1);
    // The next day may begin while the page is open.
    constexpr double pause = 60;
    // Drops the timer of an earlier call, so that calling InitData again does not leave two of
    // them running.
    TimedCalls::Cancel(life, "daily");
    TimedCalls::Once(life, "daily", pause, [this] { InitData(); });
}

void GuideComponent::ChangeBadge(const std::string& key, int32_t num)
{
    InitBadge(key, num);
    CacheTools::SetVal(GetBadgeKey(key), Qel::DateTools::GetNowTime(), CacheTools::Store::Player);
}

// Sets this one key without touching its parents or the stored time, and refreshes only what
// listens for badges.
void GuideComponent::InitBadge(const std::string& key, int32_t num)
{
    state["badge"].Set(key, num);
    page.RefreshChildUI(badgeRefreshKey);
}

void GuideComponent::ReduceBadge(const std::string& key)
{
    // A key already at zero must not take anything from its parents, whose counts may come from
    // other children.
    if (Count(key) > 0)
        RollUp(key, -1);
}

void GuideComponent::SetBadge(const std::string& key, int32_t num)
{
    // The parents get the difference, not the number. With "friend-all" at 2 and "friend" at 5,
    // setting "friend-all" to 4 adds 2 to both, and "friend" becomes 7. A zero is passed over. The
    // subtraction is done in 64 bits, as two int32_t values can lie further apart than an int32_t
    // holds.
    if (num != 0)
        RollUp(key, int64_t(num) - Count(key));
}

void GuideComponent::RollUp(const std::string& key, int64_t difference)
{
    for (const std::string& link : BadgeChain(key))
        ChangeBadge(link, static_cast<int32_t>(Count(link) + difference));
}

std::string GuideComponent::GetBadgeKey(std::string_view key)
{
    return Format("Guide-Badge-{0}", key);
}

void GuideComponent::BindSequences()
{
    page.OnClick("guideNext", [this] { IsLast() ? End() : Change(state["index"].ToInt() + 1); });
    page.OnClick("guidePrev", [this] {
        if (const int32_t index = state["index"].ToInt(); index != 0)
            Change(index - 1);
    });
    page.OnClick("guideChange", [this](int32_t index) { Change(index); });
    page.OnClick("guideClose", [this] { End(); });
    page.OnClick("guideClick", [this] { End(); });
}

void GuideComponent::ShowTip(const std::string& key, Action end)
{
    ShowTip(JsonArray(Json::Array({Json::Object({{"key", key}})})), std::move(end));
}

void GuideComponent::ShowTip(float seconds, const std::string& key, Action end)
{
    // The flag goes up at once, while the list and the callback follow when the wait is over.
    Set("tipShow", true);
    Qel::Game::single->WaitSeconds(seconds, life.Guard([this, key, end] { ShowTip(key, end); }));
}

void GuideComponent::ShowTip(const JsonArray& list, Action end)
{
    state.Set("arrowShow", true);
    Show("tip", list, std::move(end));
}

// The kind gives the name of the flag, so "tip" raises "tipShow" and End lowers it again; it must
// match one of the GuideKeys. A callback left from an earlier guide is replaced without a call.
void GuideComponent::Show(std::string kind, const JsonArray& list, Action end)
{
    cb = std::move(end);
    type = std::move(kind);
    state.Set(type + "Show", true);
    state.Set("list", list);
    // Needs the new list in place, since CheckLast reads it to find the end and the text of the
    // first step.
    Change(0);
}

void GuideComponent::Change(int32_t index)
{
    Set("index", index);
    CheckLast();
}

bool GuideComponent::IsLast() const
{
    // Index 2 of three entries gives 3 >= 3, so it is the last. An empty list counts as being at
    // its end too, and "guideNext" then closes the guide.
    return state["index"].ToInt64() + 1 >= static_cast<int64_t>(state["list"].Count());
}

void GuideComponent::CheckLast()
{
    state.Set("last", IsLast());
    // A step without a desc shows no text, as with the tips that ShowTip builds from a key alone.
    state.Set("textShow", !state["list"][state["index"].ToInt()]["desc"].ToText().empty());
}

// The flag falls before the callback runs, so the callback may start the next guide and its flag
// stays up. The type is kept, so a second End lowers the same flag again but finds no callback.
void GuideComponent::End()
{
    if (!type.empty())
        Set(type + "Show", false);
    if (const Action end = std::exchange(cb, nullptr))
        end();
}

}
