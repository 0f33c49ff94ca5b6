// map-player GAME-PORT CENTER-PORT: the program's start and the map session, without the game's scenes. It
// plays the part of the pages and the plugins, and answers each line of its input with its state, as one line
// of JSON.
//
//     login TOKEN, logout, register SIDE, join, look X Y, level N, namespace NAME, state
//     unit KEY X Y, build KEY X Y, walk UNIT X Y, attack UNIT TARGET, upgrade X Y, destroy X Y, direct UNIT
//     ID X Y log TEXT    the state's "logged" counts the lines of the log that hold the text
//
// Like the game, it reads "settings.json" beside itself.

#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/network/Lumbrel.h"
#include "framework/client/network/Quorrin.h"
#include "framework/startup/link/Login.h"
#include "framework/startup/link/ServerLink.h"
#include "game/mapdata/blocks/BlockManager.h"
#include "game/records/Global.h"
#include "game/rules/things/Account.h"
#include "game/session/CenterManager.h"
#include "game/session/executors/Executor.h"
#include "tests/framework/startup/StartedProgram.h"
#include "tests/support/RecordingOutput.h"

#include <iostream>
#include <poll.h>
#include <sstream>

using namespace Qel::MapData::Strategy;
using Qel::Corvane::Logic::ConnectManager::CenterClient;
using Qel::Corvane::Logic::ConnectManager::GameClient;

namespace {

// The game's tables, and a task worker that asks for many at once.
void OpenTables()
{
    // The settings come first, then the text items of the packaged resources are copied in; items
    // of other kinds are left out. The result is packed again in memory and opened as "tables".
    std::vector<PackEntry> entries = {
        {"managersettings", AssetKind::Settings, R"({"taskGap": 20, "taskMin": 4, "taskMax": 16})"}};
    const auto packaged = *Pack::Open(BUILD_FOLDER "/packaged/resources.pack");
    for (const Pack::Item& item : packaged->Items())
        if (item.kind == AssetKind::Text)
            entries.push_back({std::string(item.name), item.kind, std::string(item.bytes)});
    Resources::Open(*Pack::FromBytes(Pack::Write(std::move(entries)), "tables"));
}

// Stands between the input, the session and the block view. As the session's notice target it
// collects calls and shown objects in members it inherits, and State reads them back.
class MapPlayer : public RecordingOutput, public Qel::MapData::MapDataNotice
{
public:
    explicit MapPlayer(StartedProgram& program) : program(program)
    {
        const CenterSystemMessage& ids = CenterSystemMessage::Ids();
        Qel::BasePage& page = *Qel::Project::CurrentPage();
        Global::Init();
        page.Send(ids.LoadResource);
        page.Receive(ids.NeedIdentity, [this] { askedForSide++; });
        page.Receive(ids.AccountSuccess, [this] { accounts++; });
        view.Init(6, 1);
        // The view follows the eye, and these handlers pass its added, removed and updated blocks
        // on to the session. They hold this and are kept forever, so the player has to live as
        // long as the view sends events.
        view.OnAddBlockEvent.Add([this](Qel::Block block) { session.OnAddBlock(block); }).KeepForever();
        view.OnRemoveBlockEvent.Add([this](Qel::Block block) { session.OnRemoveBlock(block); }).KeepForever();
        view.OnUpdateAfterEvent
            .Add([this](Qel::Block block) {
                session.OnUpdateAfter(block);
                session.UpdateCenter(eye, 6, 6);
            })
            .KeepForever();
        Look({});
    }

    // Carries out one line and returns the state right after it, so the effect of a callback that
    // comes later shows in a later answer. A line that fits no branch, such as "login" without a
    // token, changes nothing and still gets the state.
    std::string Answer(const std::string& line)
    {
        std::istringstream words(line);
        std::string command, word;
        words >> command;
        if (command == "log")
            logged = program.log.Count(line.substr(4));
        else if (command == "login" && words >> word)
            Qel::Project::AuthFlow(word, {});
        else if (command == "logout")
            program.Ask(Qel::SystemEvent::Ids().Logout);
        else if (command == "register")
            session.Register(Read<int32_t>(words));
        else if (command == "join" && session.Account)
            Join();
        else if (command == "look")
            Look(Read<Vec2i>(words));
        else if (command == "level")
            ChangeLevel(uint8_t(Read<int32_t>(words)));
        else if (command == "forgotten")
            Forget();
        else if (command == "namespace" && words >> word)
            Qel::Project::Tell(Qel::SystemMessage::Ids().NamespaceConnectSuccess, word);
        else if (session.AccountExecutor)
            Order(session.AccountExecutor->Query(), command, words);
        return State().Write();
    }

    void OnReady() override {}
    void OnSwitchMap(const std::string&) override {}
    void OnSwitchLevel(uint8_t level) override { session.OnSwitchLevel(level); }

private:
    // Missing or unreadable numbers come out as 0: "look 5" gives the cell 5,0. A level is read as
    // int32_t and then narrowed, because >> into a uint8_t takes one character and would make 51
    // of "3".
    template <class T>
    static T Read(std::istream& words)
    {
        T value{};
        if constexpr (std::same_as<T, Vec2i>)
            words >> value.x >> value.y;
        else
            words >> value;
        return value;
    }

    // The server says that the account is gone while a new page opens.
    void Forget()
    {
        session.OnPage(Qel::Project::CurrentPage());
        session.OnUpdate().Detach();
        Executor::Instance().OnRegister();
    }
    void Join()
    {
        session.BindMapDataNotice(this, this);
        session.BindAccountNotice(this, true);
        session.SwitchMap();
        session.Ready();
        ChangeLevel(1);
    }
    void ChangeLevel(uint8_t level)
    {
        // The size grows with the level, so level 3 asks for 18 by 18, and it is given before the
        // level changes.
        session.PreCenterSize(eye, 6 * level, 6 * level, level);
        session.ChangeLevel(level);
    }
    void Look(Vec2i cell)
    {
        // eye is set first, because the handler of OnUpdateAfterEvent reads it for the session.
        eye = {float(cell.x), 0, float(cell.y)};
        view.UpdateCenter(eye);
    }

    void Order(StrategyQuery& query, const std::string& command, std::istream& words)
    {
        // Both cell and build read from the stream at the moment they are called, so the place of
        // a call decides which words it takes.
        const auto cell = [&] { return Read<Vec2i>(words); };
        const auto build = [&] { return Qel::MapData::StandardExecutor::NodeId(cell()); };
        const auto done = [this] { answers++; };
        const auto ok = [this](bool success) { (success ? answers : refusals)++; };
        // Upgrade and destroy name their building by its cell and carry no leading word, so they
        // are handled before one is read below.
        if (command == "upgrade")
            return query.Upgrade(DefineType::BuildByte, build(), done);
        if (command == "destroy")
            return query.Destroy(DefineType::BuildByte, build(), done);

        const std::string word = Read<std::string>(words);
        if (command == "unit")
            query.CreateUnit(word, cell(), "", 1, "", done);
        else if (command == "build")
            query.CreateBuild(word, cell(), done);
        else if (command == "walk")
            query.MoveUnit(word, MoveMode::Normal, DefineType::Node, cell(), 0, ok);
        else if (command == "attack")
            query.MoveUnit(word, MoveMode::Force, DefineType::Unit, Read<std::string>(words), 0, ok);
        else if (command == "direct")
        {
            // Read in a statement of its own: the order in which arguments are evaluated is not
            // fixed, and cell() must take the words after this number. "direct u1 7 3 4" gives
            // unit u1, number 7 and cell 3,4.
            const int32_t direct = Read<int32_t>(words);
            query.UseDirect(DefineType::UnitByte, word, direct, DefineType::NodeByte, cell(), Value::Array(0),
                            done);
        }
    }

    Json State() const
    {
        const Json objects = Json::Array();
        for (const auto& [name, data] : shown)
        {
            const auto& object = dynamic_cast<const BattleObject&>(*data);
            objects.Append(
                Json::Object({{"kind", object.GetFieldDefine().DataKey},
                              {"cell", Json::Array({object.GetPosition().x, object.GetPosition().y})},
                              {"side", object.GetIdentity()},
                              {"health", object.BattleProp.Health},
                              {"level", object.AbilityProp.Level},
                              {"owner", object.Account ? object.Account->Name.value_or("") : ""}}));
        }
        // The blank at the end keeps "event 41 " from counting as "event 4 ".
        const auto isStrike = [](const std::string& call) { return call.starts_with("event 4 "); };
        // For "joined", AccountExecutor is looked at last, after the status and InMap, as && stops
        // at the first false. "refused" is the state of the map, while "refusals" counts orders.
        return Json::Object({{"account", session.Account ? session.Account->OpenProp.Id : 0},
                             {"accounts", accounts},
                             {"askedForSide", askedForSide},
                             {"joined", session.GetStatus() == CenterManager::Status::Finish &&
                                            session.InMap && session.AccountExecutor->CanRender},
                             {"refused", session.MapStatus == Qel::Corvane::Logic::MapStatus::Fail},
                             {"level", session.level},
                             {"answers", answers},
                             {"refusals", refusals},
                             {"objects", objects},
                             {"doubled", doubled},
                             {"strikes", int32_t(std::ranges::count_if(calls, isStrike))},
                             {"logged", int32_t(logged)}});
    }

    StartedProgram& program;
    CenterManager& session = CenterManager::single();
    Qel::BlockSyncManager& view = Qel::BlockTools::SyncManager();
    Vec3f eye;
    // These only count up, so a test compares two answers; logged below holds the result of the
    // last "log" line.
    int32_t askedForSide = 0, accounts = 0, answers = 0, refusals = 0;
    size_t logged = 0;
};

}

int main(int count, char** arguments)
{
    if (count != 3)
        return 2;
    game::Global::Register();
    StartedProgram program({uint16_t(std::stoi(arguments[1])), uint16_t(std::stoi(arguments[2]))});
    Log::SetConsole(std::getenv("MAP_PLAYER_LOG") != nullptr);
    OpenTables();
    // Tries again without limit until the program is told that a login is needed; no input is read
    // before that.
    while (!program.RunUntilTold("AppNeedLogin"))
        Qel::Project::Reconnect();
    GameClient().ReconnectTimeout = CenterClient().ReconnectTimeout = 0;
    GameClient().ReconnectTimes = CenterClient().ReconnectTimes = 1 << 30;

    MapPlayer player(program);
    // An empty object before the first command shows that the player is set up and input is about
    // to be read.
    std::cout << "{}" << std::endl;
    // The tests send the next line only after the answer, so no line waits unseen in a buffer.
    std::string line;
    for (pollfd input = {.fd = 0, .events = POLLIN, .revents = 0};; Frame::Run())
    {
        // Waits up to 4 ms for input. continue still runs Frame::Run(), the loop's step, so frames
        // go on while no line comes, and one runs after each answer.
        if (poll(&input, 1, 4) <= 0)
            continue;
        if (!std::getline(std::cin, line))
            return 0;
        std::cout << player.Answer(line) << std::endl;
    }
}
