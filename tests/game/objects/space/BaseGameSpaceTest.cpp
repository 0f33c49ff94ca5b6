/*
 * Checks the order in which a game space calls its plugins and services, and the sums that the
 * statistics draw from the relations between players. The noting plugin and service append a word
 * for each call to one string owned by the fixture, so a single comparison covers the order, the
 * number and the absence of calls. Taking the string empties it, and each expectation therefore
 * speaks only of what happened since the one before.
 */
#include "game/objects/space/BaseGameSpace.h"

#include "framework/attributes/AttrManager.h"
#include "game/objects/space/RelationService.h"
#include "game/objects/space/StatisticsService.h"
#include "game/objects/space/StatusService.h"
#include "tests/game/objects/ObjectScene.h"

namespace Qel { namespace {

// Refers to the string of the test, so it must be told of its end before that string goes.
struct NotingService : GameService
{
    explicit NotingService(std::string& notes) : notes(notes) {}
    void OnInit() override { notes += "service.init "; }
    void OnUpdate() override { notes += "service.update "; }
    void OnDestroy() override { notes += "service.end "; }
    std::string& notes;
};

struct NotingPlugin : GamePlugin
{
    // The services are what the space registers along with the plugin; the name tells two plugins
    // apart in the notes.
    NotingPlugin(std::string& notes, std::string name, ServiceList services = {})
        : notes(notes), name(std::move(name)), services(std::move(services))
    {
    }
    void OnInit(BaseGameSpace&) override { notes += name + ".init "; }
    ServiceList GetRequireService() const override { return services; }
    void OnUpdate() override { notes += name + ".update "; }
    void OnDestroy() override { notes += name + ".end "; }
    void OnStart() override { notes += name + ".start "; }
    // Reads the first entry before anything is appended, so empty data throws and leaves no word
    // behind.
    void OnProcessRoom(const Value& data) override { notes += name + data.At(0).ToText() + " "; }
    void OnPlayerRejoin(const PluginHost::PlayerPtr&) override { notes += name + ".rejoin "; }
    void OnFailConnect() override { notes += name + ".fail "; }
    void OnTimeProcess(int32_t, int32_t endTime, PluginHost::StreamReader&) override
    {
        notes += Format("{0}{1} ", name, endTime);
    }

    std::string& notes;
    std::string name;
    ServiceList services;
};

// Makes the two registration methods callable from the tests.
struct OpenSpace : BaseGameSpace
{
    using BaseGameSpace::RegisterPlugin, BaseGameSpace::RegisterService;
};

class BaseGameSpaceTest : public ObjectScene
{
protected:
    // The body runs while the notes still exist, which the end words need. The check is for a test
    // that has destroyed the space itself.
    ~BaseGameSpaceTest() override
    {
        if (space)
            space->Object().DestroyNow();
    }
    std::string Take() { return std::exchange(notes, ""); }

    std::string notes;
    Ref<OpenSpace> space = SceneObject::New("Space")->Add<OpenSpace>();
};

TEST_F(BaseGameSpaceTest, RunsPluginsBeforeServicesAndEachOnce)
{
    const auto service = std::make_shared<NotingService>(notes);
    // The service is listed twice here and once more by the second plugin, and the first plugin is
    // registered twice, yet each may be initialised only once.
    const auto first = std::make_shared<NotingPlugin>(notes, "a", GamePlugin::ServiceList{service, service});
    space->RegisterPlugin(first);
    space->RegisterPlugin(std::make_shared<NotingPlugin>(notes, "b", GamePlugin::ServiceList{service}));
    space->RegisterPlugin(first);
    // A plugin is initialised before the services it requires, and those before the next plugin.
    EXPECT_EQ(Take(), "a.init service.init b.init ");
    Frame::Run();
    EXPECT_EQ(Take(), "a.update b.update service.update ")
        << "the start of the component is not that of the game";

    Corvane::Logic::GameListener& listener = *space;
    listener.OnStart();
    EXPECT_EQ(Take(), "a.start b.start ");
    listener.OnPlayerRejoin(nullptr);
    listener.OnFailConnect();
    Corvane::Logic::StreamReader nothing(ValueArray{});
    // The plugin notes only the second number, hence a2 and b2.
    space->OnTimeProcess(1, 2, nothing);
    EXPECT_EQ(Take(), "a.rejoin b.rejoin a.fail b.fail a2 b2 ");
    listener.OnEnterRoom(false);
    EXPECT_EQ(log.Count("OnEnter:False"), 1u);
    // An error from reading the room data reaches the caller of the listener.
    EXPECT_THROW(listener.OnProcessRoom(ValueArray()), DataError);

    // The late start after the destruction reaches no plugin, so only the end words are noted,
    // again plugins before the service.
    space->Object().DestroyNow();
    listener.OnStart();
    EXPECT_EQ(Take(), "a.end b.end service.end ");
}

TEST_F(BaseGameSpaceTest, EachRegistrationStartsTheStatusAfresh)
{
    space->RegisterService(StatusService::single());
    // Set by hand to stand for a game already under way; registering the same singleton again has
    // to clear it.
    StatusService::single()->init = true;
    space->RegisterService(StatusService::single());
    EXPECT_FALSE(StatusService::single()->init);
}

TEST_F(BaseGameSpaceTest, StatisticsSumOverDirectSubordinates)
{
    const auto relations = RelationService::single();
    // The first master of a player stays: b belongs to a, so the later pair with x changes nothing
    // and x gets no subordinates.
    for (const auto& [master, id] : {std::pair("a", "b"), {"a", "c"}, {"x", "b"}, {"b", "d"}})
        relations->Register(master, id);
    EXPECT_EQ(*relations->LoadMaster("b"), "a");
    EXPECT_EQ(relations->LoadSub("x"), nullptr);
    // Unlike Register, which passes over a second master, SaveMaster throws.
    EXPECT_THROW(relations->SaveMaster("x", "b"), std::logic_error);

    const auto manager = std::make_shared<AttrManager>();
    manager->SetAttrs(Rows(R"([[1, 0, "gold", 1, 0, 0]])"));
    // A deque leaves its earlier entries in place as it grows, so the references passed on below
    // stay valid.
    std::deque<ObjectAttr> attrs;
    const auto statistics = StatisticsService::single();
    for (const auto& [id, gold] : {std::pair("a", 10), {"b", 3}, {"c", 4}, {"d", 100}, {"b", 50}})
        statistics->Register(id,
                             std::make_shared<ObjectData>(attrs.emplace_back(ValueArray{1, gold}, manager)));
    // 10 of a itself with 3 of b and 4 of c. The 100 of d is left out, as d is under b, and the
    // second entry of b, 50, is ignored. SubCount leaves out the 10 as well.
    EXPECT_EQ(statistics->Count("a", 0), 17);
    EXPECT_EQ(statistics->SubCount("a", 0), 7);
    EXPECT_EQ(statistics->Count("nobody", 0), 0);
    EXPECT_THROW(statistics->SaveData("b", nullptr), std::logic_error);
}

}}
