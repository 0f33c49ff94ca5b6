/*
 * Mirrors the local match in the panel's state: it asks for data or is told of changes, and writes
 * the answers to the keys for cards, ranking, gains and times. OnInit binds widgets and
 * subscriptions, and InitData asks for the first data once the match has begun. A level-up runs
 * from OnPlayerChange through OfferCards to TakeCard, with cardsOwed counting the choices still
 * open. selfInfo holds the last known player, against which the next change is measured.
 */
#include "screens/battle/HandleComponent.h"

#include "engine/base/Clock.h"
#include "engine/tree/Frame.h"
#include "framework/ui/WidgetSound.h"
#include "game/match/ObrinConnect.h"
#include "game/match/TestService.h"
#include "game/records/common/PageRecords.h"
#include "game/records/definitions/CharacterRows.h"
#include "game/records/definitions/UnitRows.h"
#include "game/records/players/MatchRecords.h"
#include "game/records/schema/Define.h"
#include "game/rules/tables/ProgressRows.h"

#include <algorithm>
#include <cmath>

namespace project::core::Component {

namespace ObrinConnect = game::Corvane::ObrinConnect;
using Qel::UIEvent;

namespace {

// One list serves the constructor and RegisterRefData, so a panel and its registration cannot
// differ. OpenMenu builds some keys from parts, such as "train" + "UpdateShow", so a search for
// the full name misses those uses. A third entry is the starting value.
StateKeys HandleKeys()
{
    return {
        {"menuShow", "菜单"},
        {"updateShow", "升级"},
        {"baseUpdateShow", "基地升级"},
        {"trainShow", "训练"},
        {"trainUpdateShow", "训练升级"},
        {"towerShow", "防御塔"},
        {"towerUpdateShow", "防御塔升级"},
        {"fortShow", "堡垒"},
        {"fortUpdateShow", "堡垒升级"},
        {"maxShow", "满级"},
        {"updateNumber", "升级要求"},
        {"trainNumber", "训练要求"},
        {"towerNumber", "防御塔要求"},
        {"fortNumber", "堡垒要求"},
        {"updateOk", "升级兵力足够"},
        {"trainOk", "训练兵力足够"},
        {"towerOk", "防御塔兵力足够"},
        {"fortOk", "堡垒兵力足够"},
        {"arrowShow", "箭头显示"},
        {"skillList", "技能列表"},
        {"startTime", "开始时间", 0},
        {"endTime", "", 0},
        {"sortList", "排行列表"},
        {"sortShow", "排行显示"},
        {"cardShow", "卡牌显示"},
        {"cardList", "卡牌列表"},
        {"skillCardList", "技能卡牌列表"},
        {"attrCardList", "属性卡牌列表"},
        {"selectCardList", "选择卡牌列表"},
        {"chooseIndex", "选择索引", -1},
        {"chooseType", "选择类型"},
        {"selectCardShow", "选择卡牌显示"},
        {"cardLevel", "卡牌等级"},
        {"skillShow", "技能显示", true},
        {"attackShow", "攻击显示"},
        {"autoShow", "自动攻击显示"},
        {"attackRatio", "攻击比例"},
        {"attackValue", "攻击值"},
        {"attackOpen", "开始攻击"},
        {"scoreValue", "积分增加值"},
        {"scoreTime", "积分增加时间"},
        {"expValue", "经验增加值"},
        {"expTime", "经验增加时间"},
        {"selectTime", "选择时间"},
        {"changeMessageScoreList", "积分变更列表", Json::Array()},
        {"changeMessageExpList", "经验值变更列表", Json::Array()},
        {"selfInfo", "自身", {}, game::Corvane::SelfInfo::fields},
    };
}

Json CardsOfType(const Json& cards, std::string_view type)
{
    const Json found = Json::Array();
    for (size_t i = 0; i < cards.Count(); i++)
        if (cards[i]["type"].TextView() == type)
            found.Append(cards[i]);
    return found;
}

}

HandleComponent::HandleComponent(Qel::BasePage& page) : PagePanel(page, "handle", HandleKeys())
{
}

void HandleComponent::RegisterRefData()
{
    using namespace game::Corvane;
    // clang-format off
    PageKeys::AddEvents("战斗", {
        {"menuAction", "菜单操作"}, {"skillDrag", "技能拖动"}, {"skillCooling", "技能冷却中"}, {"coolTimeOut", "冷却结束"},
        {"showSelectCard", "选择卡牌"}, {"showCard", "显示卡牌"}, {"showSort", "显示排行"}});
    // clang-format on
    PageKeys::AddPanel("handle", "Handle组件", HandleKeys());
    for (const SchemaOf fields : {Corvane::BuffInfo::fields, CardInfo::fields, SortInfo::fields,
                                  Corvane::DirectInfo::fields, MapEndInfo::fields, ChangeMessageInfo::fields})
        Define::AddRef(fields());
}

void HandleComponent::OnInit()
{
    BindTroops();
    BindMenu();
    BindSkills();
    BindPanels();
    ObrinConnect::OnChangeInfo(life.Guard([this](const Json& self) { OnPlayerChange(self); }));
    ObrinConnect::OnChangeMessage(life.Guard([this](const Json& gain) { OnGain(gain); }));
}

void HandleComponent::InitData()
{
    // Sets selfInfo directly, so the level at which the player starts owes no cards; later rises
    // are counted in OnPlayerChange.
    ObrinConnect::GetPlayInfo([this](const Json& self) {
        KeepClock();
        Set("selfInfo", self);
    });
    // Before the page binds its state, or a late tick would show the time that the match stood still.
    clock = Frame::At(Frame::Step::Input, life.Guard([this] { KeepClock(); }));
    LoadSkills();
}

// What shows a time counts device time, and the match falls behind that on a machine that hangs or sleeps.
void HandleComponent::KeepClock()
{
    // In seconds. If the device reads 1000 with 100 played, the match began at 900. After a sleep
    // of 30 that the game clock did not count, 1030 - 100 gives 930, so start and end move on by
    // 30.
    const double played = Clock::GameTime() - double(Qel::TestService::single()->startTime);
    const double start = double(Clock::UnixMilliseconds()) / 1000 - played;
    const double behind = start - double(state["startTime"].ToInt64());
    // The stored start is rounded and so up to half a second off; the threshold of one second
    // keeps that from causing a write on each tick. On the first run the stored 0 makes the
    // difference huge, which fills in the start.
    if (std::abs(behind) < 1)
        return;
    state.Set("startTime", int64_t(std::llround(start)));
    if (const int32_t limit = Qel::TestService::single()->map->TimeOut; limit > 0)
        state.Set("endTime", state["startTime"].ToInt64() + limit);
    // Cool-downs are stored as device time too, so they shift by the same amount: after that sleep
    // an end at 1010 becomes 1040.
    for (auto& [direct, end] : coolTimeMap)
        end += int32_t(std::llround(behind));
    RefreshCoolTime();
}

void HandleComponent::BindPanels()
{
    page.OnClick("showSelectCard", [this](int32_t index) { TakeCard(index); });
    // A second click on either button closes what the first has opened.
    page.OnClick("showCard", [this] {
        if (state["cardShow"].ToBool())
            Set("cardShow", false);
        else
            ListCards();
    });
    // With a type and an index the same name picks a card in the list, while without arguments it
    // toggles the list.
    page.OnClick("showCard", [this](const std::string& type, int32_t index) {
        Set({{"chooseType", type}, {"chooseIndex", index}});
    });
    page.OnEvent("showCard", UIEvent::Close, [this] { Set("cardShow", false); });
    page.OnClick("showSort", [this] {
        if (state["sortShow"].ToBool())
            Set("sortShow", false);
        else
            ObrinConnect::GetSortList([this](const Json& all) { ShowRanking(all); });
    });
    page.OnEvent("showSort", UIEvent::Close, [this] { Set("sortShow", false); });
}

void HandleComponent::OnPlayerChange(const Json& self)
{
    // Must run before selfInfo is replaced, as it compares both levels. A rise from 3 to 5 owes
    // two cards; a fall owes none.
    cardsOwed += std::max(self["level"].ToInt() - state["selfInfo"]["level"].ToInt(), 0);
    Set("selfInfo", self);
    // One choice at a time: the cards must not change under the pointer, and no level may go without one.
    if (cardsOwed > 0 && !state["selectCardShow"].ToBool() && !Qel::TestService::single()->IsDecided())
        OfferCards();
}

void HandleComponent::OfferCards()
{
    ObrinConnect::GetLevelUpCard([this](const Json& cards) {
        // The choice has no cross, so without cards it could not be left.
        if (cards.Count() == 0)
            cardsOwed = 0;
        // At level 5 with two cards owed, the first choice is labelled 4 and the next one 5. The
        // max covers a count of 0, which gives the current level.
        Set({{"selectCardList", cards},
             {"selectCardShow", cards.Count() > 0},
             {"cardLevel", state["selfInfo"]["level"].ToInt() - std::max(cardsOwed, 1) + 1},
             {"chooseIndex", -1}});
        Qel::PlaySound(Qel::SoundType::LevelUp, {});
    });
}

void HandleComponent::OnGain(const Json& gain)
{
    const std::string type = gain["type"].ToText();
    if (type == "score" || type == "exp")
        state[type == "score" ? "changeMessageScoreList" : "changeMessageExpList"].Append(gain);
    // Append changes the list in place without going through Set, so the refresh is asked for
    // here.
    Refresh();
}

void HandleComponent::TakeCard(int32_t index)
{
    const Json card = state["selectCardList"][index];
    // The cards can still be clicked while the choice closes.
    if (!state["selectCardShow"].ToBool() || !card.IsObject())
        return;
    ObrinConnect::SelectCard(card["id"].ToInt(), [this, index](bool) {
        // Counted down only once the match has answered. A card that is still owed is offered by
        // the next OnPlayerChange.
        cardsOwed--;
        Set({{"chooseIndex", index}, {"selectCardShow", false}, {"selectTime", float(Clock::GameTime())}});
        LoadSkills();
        if (state["cardShow"].ToBool())
            ListCards();
    });
}

void HandleComponent::ListCards()
{
    ObrinConnect::GetCardList([this](const Json& all) { ShowCards(all); });
}

// The cards and the ranking lie in the same corner, so each closes the other.
void HandleComponent::ShowCards(const Json& cards)
{
    const Json skills = CardsOfType(cards, "skill");
    // Skills are chosen first if there are any, and the index is -1 when there are no cards at
    // all. Listing again, as TakeCard does, also resets the choice.
    Set({{"cardShow", true},
         {"sortShow", false},
         {"cardList", cards},
         {"skillCardList", skills},
         {"attrCardList", CardsOfType(cards, "attr")},
         {"chooseType", skills.Count() > 0 ? "skill" : "attr"},
         {"chooseIndex", cards.Count() > 0 ? 0 : -1}});
}

void HandleComponent::ShowRanking(const Json& rows)
{
    std::vector<Json> sorted;
    for (size_t i = 0; i < rows.Count(); i++)
        sorted.push_back(rows[i]);
    // Smallest sort first; rows with an equal value keep the order in which the match gave them.
    std::ranges::stable_sort(sorted, {}, [](const Json& row) { return row["sort"].ToInt(); });
    const Json list = Json::Array();
    for (const Json& row : sorted)
        list.Append(row);
    Set({{"sortShow", true}, {"cardShow", false}, {"sortList", list}});
}

}
