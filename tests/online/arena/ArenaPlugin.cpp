/*
 * Plays the game's part in a room, an area or alone, and writes what happens as text into the
 * page's state. OnInit answers the requests for definitions and, when the page names an area,
 * connects and joins it; OnEnterArea then asks for the player's walker, binds the area's buttons
 * and starts play. OnInstance makes a Walker for each object that the sync layer reports, and
 * OnUpdate lists them from the shared vector. Broadcasts, timed moves and loaded content end in
 * Hear.
 */
#include "tests/online/arena/ArenaPlugin.h"

#include "framework/client/logic/sync/NetworkEsse.h"
#include "framework/client/logic/sync/SyncService.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/startup/scenes/BaseUISpace.h"
#include "framework/ui/BasePage.h"
#include "game/objects/space/InfoKey.h"
#include "game/objects/space/StatusService.h"

using namespace Qel;
using namespace Qel::Corvane::Logic;

namespace {

constexpr int32_t boxIndex = 0;
constexpr int32_t areaWalkerIndex = 1;
constexpr uint8_t walkerRelation = 1;
constexpr Vec3f signpost = {4, 0, 2};

// Rounds to one decimal, halves away from zero: 3.14 gives 31 and then 3.1, and -0.25 gives -3 and
// then -0.3.
double Tenths(float value)
{
    return double(std::lround(value * 10)) / 10;
}

}

void ArenaPlugin::OnInit(BaseGameSpace& gameSpace)
{
    PagePlugin::OnInit(gameSpace);
    // The answers stand before Init is sent and before an area is entered, so a request that
    // either sets off finds them.
    AnswerForDefinitions();
    Page().Receive(SystemMessage::Ids().End, [this](int32_t result) { Hear(Format("end {0}", result)); });
    Page().OnClick("wave", [this] {
        if (Own())
            own->Wave();
    });
    if (Page().param["alone"].ToBool())
        Page().OnClick("leave", [this] {
            Page().state.Set("rewardShow", true);
            Page().RefreshUI();
        });
    Page().Send(SystemMessage::Ids().Init);
    if (const std::string area = Page().param["area"].ToText(); !area.empty())
        EnterArea(area);
}

void ArenaPlugin::AnswerForDefinitions()
{
    const SystemMessage& ids = SystemMessage::Ids();
    const SystemEvent& events = SystemEvent::Ids();
    const auto answer = [&page = Page()](SystemValue request, SystemValue event, Value rows = {}) {
        // rows and event are copied into the handler, because they are locals of a call that has
        // ended when a request comes.
        page.Receive(request, [=, &page] { page.Trigger(event, rows); });
    };
    answer(ids.GetDataSkill, events.DataSkill);
    answer(ids.GetDataBuff, events.DataBuff);
    answer(ids.GetDataObject, events.DataObject);
    answer(ids.GetDataAttr, events.DataAttr,
           ValueArray(1, ValueArray{1, uint8_t(0), "score", true, false, 0}));
    answer(ids.GetDataAttrGroup, events.DataAttrGroup);
}

void ArenaPlugin::OnInstance(int32_t index, uint8_t, const PlayerPtr&, Vec3f position, bool isLocal,
                             NetworkEsse*, const Created& created)
{
    const bool isBox = index == boxIndex;
    // A box stays a Base object even when it is local; a figure is Player on its own client and
    // OtherPlayer elsewhere.
    Walker& made = TestControl::Make<Walker>(
        position, ControlService::single()->GetInfo(index).value_or(TestControl::Definition(1)),
        isBox     ? ObjectControl::Base
        : isLocal ? ObjectControl::Player
                  : ObjectControl::OtherPlayer);
    made.isBox = isBox;
    ObjectService::single()->MakeSkin(isBox ? "Build/train_1" : "UnitItem/spear-1", &made.Object());
    things.emplace_back(&made);
    if (isLocal && !isBox)
        own = &made;
    if (isLocal && AreaConnect::Status() == GameAreaStatus::In)
        made.RegisterAction = AreaConnect::Bind;
    created(&made);
}

void ArenaPlugin::OnUpdate()
{
    std::string lines;
    for (const PoolRef<Walker>& thing : things)
    {
        // An entry stays in the list when its object is gone or has no agent yet; it is passed
        // over here and gets no line.
        if (!thing || !thing->Esse() || !thing->Esse()->GetAgent())
            continue;
        const std::string agent = thing->Esse()->GetAgent()->UserId();
        const Vec3f place = thing->Object().Position();
        lines += thing->isBox ? Format("box of {0}\n", agent)
                              : Format("{0} at {1},{2} waved {3} has {4}\n", agent, Tenths(place.x),
                                       Tenths(place.z), thing->waves, thing->Esse()->GetDataInt(0));
    }
    Page().state.Set("things", lines);
}

// After a cut the scene ends without a click on "leave".
void ArenaPlugin::OnDestroy()
{
    if (AreaConnect::Status() == GameAreaStatus::In)
        AreaConnect::Leave({});
}

void ArenaPlugin::Hear(std::string_view text)
{
    Page().state.Set("heard", Format("{0}{1}\n", Page().state["heard"].ToText(), text));
}

void ArenaPlugin::EnterArea(const std::string& name)
{
    // As in a room, this makes DataPlugin load the definitions.
    StatusService::single()->init = true;
    space->OnProcessRoom(ValueArray(1, ProcessEntry(InfoKey::OpenMapKey, "Arena")));
    // name is copied, since the caller's string may be gone when the connection answers.
    // UntilDestroyed ties the callback to the space, and a failed connection joins nothing.
    AreaConnect::Connect("1", space->UntilDestroyed([this, name](bool success) {
        if (success)
            AreaConnect::Join(name, this);
    }));
}

void ArenaPlugin::OnEnterArea(GameAreaType, Vec3f position)
{
    SyncService::InstanceSelf(areaWalkerIndex, walkerRelation, position);
    BindAreaButtons();
    Page().Send(SystemMessage::Ids().Start);
    space->UiSpace->StartPlay();
}

void ArenaPlugin::BindAreaButtons()
{
    Page().OnClick("edit", [] { AreaConnect::Edit(signpost, "a signpost"); });
    Page().OnClick("load", [this] {
        AreaConnect::Load(signpost, space->UntilDestroyed([this](const Value& content) {
            Hear(std::string(content.BytesView().begin(), content.BytesView().end()));
        }));
    });
    Page().OnClick("call", [] { SyncService::Broadcast(signpost, 7, {"hello"}); });
    Page().OnClick("march",
                   [] { SyncService::TimeMove({}, 10, 20, {"march"}, std::array{Vec3f(), signpost}); });
    Page().OnClick("leave", [this] {
        // A click outside an area does nothing. The scene goes back from the callback of Leave,
        // not at the click.
        if (AreaConnect::Status() == GameAreaStatus::In)
            AreaConnect::Leave(
                space->UntilDestroyed([this] { Page().Trigger(SystemEvent::Ids().BackScene); }));
    });
}

void ArenaPlugin::OnBroadcast(const PlayerPtr& player, uint8_t, Vec3f, StreamReader& reader)
{
    // The stream is read as it was sent: "call" sends one string, so one is taken, and the line
    // reads like "p1: hello".
    Hear(Format("{0}: {1}", player->UserId(), reader.ReceiveNext<std::string>()));
}

void ArenaPlugin::OnTimeMove(int32_t, int32_t, StreamReader& reader, std::span<const Vec3f> positions,
                             int32_t, Vec3f)
{
    // The last point is the target, so positions must not be empty; "march" ends at the signpost,
    // x 4 and z 2.
    Hear(Format("{0} to {1},{2}", reader.ReceiveNext<std::string>(), positions.back().x, positions.back().z));
}
