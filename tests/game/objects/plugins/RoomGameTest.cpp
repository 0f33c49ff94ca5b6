#include "engine/base/files/Credentials.h"
#include "engine/tree/ObjectTree.h"
#include "framework/client/logic/channels/RoomConnect.h"
#include "framework/client/logic/channels/SceneConnect.h"
#include "framework/startup/scenes/BaseUISpace.h"
#include "game/objects/ground/PlainTerrain.h"
#include "game/objects/ground/TerrainService.h"
#include "game/objects/plugins/CorePlugin.h"
#include "game/objects/plugins/DataPlugin.h"
#include "game/objects/plugins/MapPlugin.h"
#include "game/objects/plugins/RoomPlugin.h"
#include "game/objects/plugins/TaskPlugin.h"
#include "game/objects/plugins/UiPlugin.h"
#include "game/objects/services/DataService.h"
#include "game/objects/space/StatusService.h"
#include "tests/framework/client/StandIn.h"
#include "tests/framework/startup/StartedProgram.h"
#include "tests/game/objects/ObjectScene.h"
#include "tests/support/FreshProcess.h"

namespace Qel { namespace {

using namespace Corvane::Logic;

// The runs take no input, but the process needs a type for its request.
struct NoRequest
{
};
auto* const freshForRooms = FreshProcess<NoRequest>::Register();

// The six plugins, and the game's own share: it answers for the page and makes the controls.
class RoomSpace : public BaseGameSpace
{
public:
    // In the scene that is open.
    static RoomSpace& Start()
    {
        Classes::AddComponent<PlainTerrain>();
        const auto terrain = [](const char* name) { return TemplateOf(name, "PlainTerrain"); };
        Resources::Open(
            *Pack::FromBytes(Pack::Write({terrain("terrains/arena"), terrain("terrains/base")}), "maps"));
        RoomSpace& space = *SceneObject::New("Game")->Add<RoomSpace>();
        // The UI space already lives in the open scene, so it is looked up in the tree rather than
        // made here.
        ObjectTree::Get().Tell([&space](Component& component) {
            if (auto* ui = dynamic_cast<BaseUISpace*>(&component))
                space.UiSpace = ui;
        });
        // The handlers must be in place before Init, or a request made during it would find nobody
        // to answer.
        space.Listen(*space.UiSpace->Page());
        space.Init();
        return space;
    }

    void OnInstance(int32_t key, uint8_t, const PlayerPtr&, Vec3f position, bool, NetworkEsse*,
                    const Created& created) override
    {
        // The control is built from the info stored under the key, kept for the test, and passed
        // to the callback that waits for it.
        walkers.push_back(
            &TestControl::Make(position, *ControlService::single()->GetInfo(key), ObjectControl::Player));
        created(walkers.back());
    }

    std::vector<TestControl*> walkers;
    std::string heard;

private:
    void OnInit() override
    {
        RegisterPlugin(std::make_shared<CorePlugin>());
        RegisterPlugin(std::make_shared<DataPlugin>());
        RegisterPlugin(std::make_shared<MapPlugin>());
        RegisterPlugin(std::make_shared<TaskPlugin>());
        RegisterPlugin(std::make_shared<UiPlugin>());
        RegisterPlugin(std::make_shared<RoomPlugin>());
    }
    void Listen(BasePage& page)
    {
        const SystemMessage& ids = SystemMessage::Ids();
        const SystemEvent& events = SystemEvent::Ids();
        // The inner functions copy the event and the rows, because Listen has long returned when a
        // request comes. The page is held by reference and has to outlive them.
        const auto answer = [&page](SystemValue request, SystemValue event, Value rows) {
            page.Receive(request, [=, &page] { page.Sync([=, &page] { page.Trigger(event, rows); }); });
        };
        answer(ids.GetDataSkill, events.DataSkill, {});
        answer(ids.GetDataBuff, events.DataBuff, {});
        answer(ids.GetDataObject, events.DataObject, {});
        // The attribute is named score, the same name under which PlayUntilScored reports the
        // points.
        answer(ids.GetDataAttr, events.DataAttr, Rows(R"([[1, 0, "score", 1, 0, 0]])"));
        answer(ids.GetDataAttrGroup, events.DataAttrGroup, {});
        page.param = Json::Object({{"online", true}});
        page.Receive(ids.Start, [this] { heard += "Start "; });
        page.Receive(ids.End, [this](int32_t result) { heard += Format("End{0} ", result); });
        page.Receive(ids.ServiceMessage,
                     [this](Value notice) { heard += Format("ui{0} ", notice.At(1).ToInt32()); });
        page.Receive(ids.ShowTask, [this](JsonArray tasks) { heard += tasks.Write() + " "; });
        page.Receive(ids.UpdateTask, [this](Json task) { heard += task.Write() + " "; });
    }
};

// Plays from the room's door until the walker has scored, and returns what the page heard.
std::string PlayUntilScored(StartedProgram& program, const std::string& token, int32_t score,
                            std::string last)
{
    program.Ask(SystemEvent::Ids().RoomJoin, token);
    // The space is made only after the room has reached the Wait stage, or after RunUntil has
    // given up.
    program.RunUntil([] { return RoomConnect::Stage() >= GameRoomStage::Wait; });
    RoomSpace& space = RoomSpace::Start();
    // A walker without its Esse is not ready to send data. If none comes, the report says what was
    // heard so far, instead of reading an empty list.
    if (!program.RunUntil([&] { return !space.walkers.empty() && space.walkers[0]->Esse(); }))
        return "no walker after " + space.heard;
    space.UiSpace->UiFinish();
    Frame::Run();
    space.walkers[0]->UpdateData("score", score);
    // The caller chooses the last words to wait for: "} " closes a task written as JSON, and "End1
    // " comes once the game is over.
    program.RunUntil([&] { return space.heard.ends_with(last); });
    return Format("{0}walkers {1}, master {2}\n", space.heard, space.walkers.size(),
                  StatusService::single()->isMaster);
}

TEST(RoomGame, AFirstEntryAndAReturnEachConfirmInitAndStartOnce)
{
    const auto play = [](const NoRequest&) {
        const StandIn servers;
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        (void)Credentials::Set("userToken", servers.Token());
        program.RunUntilTold("LoginSuccess:player ");
        std::string token;
        const Connection matched =
            SceneConnect::Listener().OnJoinedRoomEvent.Add([&](std::string seat, int32_t) { token = seat; });
        // The lobby is joined from the callback of the connection, so the request is not sent
        // before connecting has finished. The token then arrives through the event above.
        SceneConnect::Connect([](bool) { SceneConnect::JoinLobby("arena", {{"people", 1}}, [](bool) {}); });
        program.RunUntil([&] { return !token.empty(); });

        std::string report = PlayUntilScored(program, token, 1, "} ");
        program.Ask(SystemEvent::Ids().RoomLeave, false);
        program.RunUntil([] { return !RoomConnect::inRoom(); });
        // The end of a scene leaves its own room, but no later one. The next entry does.
        program.Ask(SystemEvent::Ids().RoomJoin, token);
        program.Ask(SystemEvent::Ids().JumpScene, "next");
        program.RunUntilTold("[start ] ");
        report += Format("in the next {0}\n", RoomConnect::inRoom());
        report += PlayUntilScored(program, token, 3, "End1 ");
        for (const Json& note : servers.Log("kind=process"))
            report += note["details"]["entries"].ToText();
        // Faults are appended, so one reported by the servers breaks the comparison even if the
        // game went well.
        return report + servers.Faults();
    };
    EXPECT_EQ(freshForRooms->Run(play, {}),
              "[1] ui0 ui1 Start {\"id\":1,\"total\":1} walkers 1, master True\n"
              "in the next True\n"
              "[1] ui0 ui1 Start {\"id\":1,\"total\":3} End1 walkers 1, master False\n"
              "[[4 1]][[4 2]][[13 [0 1 1]]]"
              "[[4 1]][[4 2]][[13 [0 3 1]]]");
}

TEST(RoomGame, EntriesSizeTheMapAndFillTheDataIndex)
{
    const auto play = [](const NoRequest&) {
        StartedProgram program;
        program.RunUntilTold("flowFinish");
        RoomSpace& space = RoomSpace::Start();
        std::string report;
        // A number other than zero sets both sides to its half, cut towards zero: 6 gives 3x3 and
        // -3 gives -1x-1. Zero takes the 40 and 50 from the entry instead.
        for (const int number : {6, 0, -3})
        {
            space.OnProcessRoom(Rows(Format("[[6], [2, [{0}, 11, 2, 40, 50]]]", number)));
            const Ref<TerrainBase> terrain = TerrainService::single()->terrain;
            report += Format("{0}x{1} ", terrain->x, terrain->y);
        }
        // Entry 7 lists a value and then its key: 100 under 3, 250 under 4. In entry 8 the 7 goes
        // under 3, while the 250 has no key and is dropped, so key 4 reads -1. The entries with
        // null or without a payload do no harm.
        space.OnProcessRoom(Rows("[[7, [100, 3, 250, 4]], [8, [7, 3, 250]], [11, 2], [9, null], [10]]"));
        const auto data = DataService::single();
        report += Format("{0} {1} {2} {3} side {4}, ", data->GetIndex(2, 3), data->GetIndex(2, 4),
                         data->GetIndex(3, 3), data->GetIndex(3, 4), data->PlayerIdentity);

        // A payload that is broken costs only itself, and each frame makes one object.
        space.OnProcessRoom(Rows("[[5, [5]], [5, [5, 1, 2]], [5, [6, 0, 1]]]"));
        // The broken payload uses up the first frame, giving 00; then the object appears, 10, and
        // then the target, 11.
        for (int i = 0; i < 3; i++)
        {
            Frame::Run();
            report +=
                Format("{0}{1} ", program.log.Count("make:Object, 5"), program.log.Count("make:Target, 6"));
        }
        // A plain 3 where an entry should be fails the whole call: the guard returns false, and
        // the entry after it leaves no trace in what was heard.
        const bool survived = RunGuarded("test", [&] { space.OnProcessRoom(Rows(R"([3, [12, "late"]])")); });
        return Format("{0}survived {1} {2}", report, survived, space.heard);
    };
    EXPECT_EQ(freshForRooms->Run(play, {}), "3x3 40x50 -1x-1 100 250 7 -1 side 2, 00 10 11 survived False ");
}

}}
