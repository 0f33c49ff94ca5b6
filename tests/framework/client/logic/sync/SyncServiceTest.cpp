/*
 * Checks how synchronized objects react to the server's messages, mostly by playing the server:
 * SetUp joins the service, and Receive then hands events straight to SyncState. Queue records wait
 * for their object's turn, so Apply both delivers and runs them. The tests cover a copy catching
 * up with data, malformed and damaged input, replaced objects, entity roles and animator samples.
 * A room without a server, the message table and the codec symbols are checked apart from that
 * fixture.
 */
#include "framework/client/logic/sync/SyncService.h"

#include "engine/base/values/MessagePack.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "engine/view/motion/Animator.h"
#include "framework/client/logic/channels/RoomConnect.h"
#include "framework/client/logic/streams/Packed.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/client/logic/sync/SyncState.h"
#include "framework/client/logic/views/AnimatorView.h"
#include "tests/framework/client/ClientFixture.h"
#include "tests/online/sync-player/Thing.h"
#include "tests/support/Fuzz.h"

namespace Qel::Corvane::Logic {

namespace {

Value Of(auto... items)
{
    return ValueArray{Value(items)...};
}

const Value nil;
const Value origin = SerializeInt::Int2Byte(0, 0);

// Bob's object, as the server announces it.
Value Creation(int id, int index)
{
    // Of(10) holds the object's first data value, and the last two lists pair the key 300 with
    // "far". The index is where a test finds the object among the maker's things.
    return Of(id, origin, 0, Of(index, 3), Of(ToStream(Quat()).WireForm()), Of(10), "bob", 0, 4, "bob", "bob",
              0, Of(300), Of("far"));
}

// The service is online, but the test plays the server's part.
class SyncTest : public ClientTest
{
protected:
    void SetUp() override
    {
        ASSERT_NO_FATAL_FAILURE(SignIn());
        bool isJoined = false;
        SyncService::Join(AuthConnect::Factory(), true, [&](bool success) { isJoined = success; });
        ASSERT_TRUE(Until([&] { return isJoined; }));
        // The maker has to be known before the announcement, because the tests expect its Thing at
        // things[1].
        SyncService::StartInit(&maker);
        Receive(SyncEvent::Instance, Of(Creation(50, 1)));
    }
    void TearDown() override { SyncService::Leave(true); }

    static void Receive(SyncEvent event, const Value& body)
    {
        RunGuarded("event", [&] { SyncState::Get().OnAcceptSync(uint8_t(event), body); });
    }
    // Applies the records at once, whatever their pace.
    static void Apply(const Value& records)
    {
        // Without ApplyAll the records would stay queued in their objects; a test that wants a
        // call to wait uses Receive instead.
        Receive(SyncEvent::Queue, records);
        for (const EssePtr& esse : SyncState::Get().objects.All())
            SyncState::Get().tick.ApplyAll(*esse);
    }
    // The second number is a set of kinds: 1 for a transform, 2 for a call, 4 for data. A call
    // carries its version after its arguments, data in the third place. Call(1, 4) thus asks
    // object 50 to run message 0 with the argument 1 on version 4.
    static Value Call(int number, int version) { return Of(50, 2, 1, Of(0, Of(number), version)); }
    static Value Data(int value, int version) { return Of(50, 4, version, Of(Of(0), Of(value))); }

    ThingMaker maker;
};

struct EntityThing : Thing
{
    void InitSync(NetworkEsse& networked) override
    {
        esse = networked.shared_from_this();
        esse->Sync(Synchronization::Precise, this, &Object());
        esse->SyncEntity(entity);
        // With position smoothing disabled the entity lands on the received place in one step, so
        // the test can compare exact numbers.
        Scripts::TransformWrap::Attach(*esse, {.TransformParam = Scripts::TransformParam::All,
                                               .positionParam = Scripts::PositionParam::Disabled});
    }

    Entity entity = EntitySystems::World()->Create();
};

struct EntityMaker : Referable, SyncListener
{
    void OnInstance(int32_t, uint8_t, const PlayerPtr&, Vec3f, bool, NetworkEsse*,
                    const Created& created) override
    {
        thing = SceneObject::New("Thing")->Add<EntityThing>();
        EntitySystems::World()->Set<LocalTransform>(thing->entity);
        created(thing.Get());
    }

    Ref<EntityThing> thing;
};

struct OfflineGame : ThingMaker, GameBeforeListener, GameReadyListener, GameListener
{
    void OnEnterRoom(bool) override { stages += "enter "; }
    void OnFailConnect() override { stages += "lost "; }
    void OnReady() override { stages += "ready "; }
    void OnReadyAll() override { stages += "all "; }
    void OnInitGame() override { stages += "init "; }
    void OnStart() override { stages += "start "; }

    std::string stages;
};

}

TEST_F(SyncTest, DataOnlyBringsAWaitingCopyUpToDate)
{
    const NetworkEsse& esse = *maker.things[1]->esse;
    EXPECT_EQ(esse.GetData<std::string>(300), "far");
    // The copy is still waiting, so a call on version 4 leaves the announced 10 alone. Data of
    // version 5 sets 20, the call on version 5 makes it 21, and the 99 that follows is ignored
    // because the copy no longer waits.
    Apply(Of(Call(1, 4)));
    EXPECT_EQ(esse.Status(), SyncStatus::PreProcess);
    EXPECT_EQ(esse.GetDataInt(0), 10);
    Apply(Of(Data(20, 5)));
    Apply(Of(Call(1, 5), Data(99, 6)));
    EXPECT_EQ(esse.GetDataInt(0), 21);

    // Losing the observer's role makes it wait again; after a call on another version the data is too old.
    Receive(SyncEvent::Assign, Of(2, Of(50), "player"));
    Receive(SyncEvent::Assign, Of(2, Of(50), "bob"));
    Apply(Of(Call(1, 7)));
    EXPECT_EQ(esse.Status(), SyncStatus::Process);
    Apply(Of(Data(99, 8)));
    EXPECT_EQ(esse.Status(), SyncStatus::Success);
    EXPECT_EQ(esse.GetDataInt(0), 21);

    // A call that still waits for its turn runs before its object goes.
    Receive(SyncEvent::Queue, Of(Call(1, 8)));
    Receive(SyncEvent::Destroy, Of(Of(50)));
    EXPECT_EQ(esse.GetDataInt(0), 22);
    EXPECT_FALSE(SyncService::Get(50));
}

TEST_F(SyncTest, AMalformedRecordCostsOnlyItself)
{
    Thing& thing = *maker.things[1];
    // In order: an unknown message, a missing argument, one of the wrong type, no version, kinds 3
    // with only one part, the unknown kind 8, two keys for one value, a position and a rotation of
    // the wrong type, an unknown object, a record with nothing but its id, and plain text.
    for (const Value& bad :
         {Of(50, 2, 1, Of(9, Of(1), 4)), Of(50, 2, 1, Of(0, Of(), 4)), Of(50, 2, 1, Of(0, Of("1"), 4)),
          Of(50, 2, 1, Of(0, Of(1))), Of(50, 3, 1, Of(0, Of(1), 4)), Of(50, 8, 1, Of()),
          Of(50, 4, 1, Of(Of(0, 1), Of(5))), Of(50, 1, 1, Of("place", 0, Of())),
          Of(50, 1, 1, Of(origin, 0, Of(7))), Of(51, 2, 1, Of(0, Of(1), 4)), Of(50), Value("text")})
    {
        const Log::Capture log;
        const int calls = thing.calls;
        Apply(Of(bad, Call(1, 4)));
        EXPECT_EQ(thing.calls, calls + 1) << bad.MaskedText();
        // The log also counts "Accept: " lines, so a complaint is proved only by a line beyond
        // them.
        EXPECT_GT(log.Lines().size(), log.Count("Accept: ")) << bad.MaskedText();
    }
    // A failed call must not make the next own one skip the network.
    Apply(Of(Of(50, 2, 1, Of(0, Of("1"), 4))));
    EXPECT_FALSE(thing.esse->Message("Add", {1}));

    // Only 61 is left at the end: the record of 60 is too short, 0 is refused as an id, and 50 is
    // destroyed although nil and the unknown 99 come before it.
    Receive(SyncEvent::Instance, Of(Of(60, origin), Creation(0, 2), Creation(50, 3), Creation(61, 4)));
    Receive(SyncEvent::Destroy, Of(nil, Of(99), Of(50)));
    EXPECT_THAT(SyncState::Get().objects.All(), testing::ElementsAre(maker.things[4]->esse));
}

TEST_F(SyncTest, AnObjectThatIsAnnouncedAgainReplacesTheOldOne)
{
    const Ref<Thing> old = maker.things[1];
    Receive(SyncEvent::Instance, Of(Creation(50, 1)));
    // The reference to the old object is checked only after a frame has run, which gives its
    // removal time to take effect.
    Frame::Run();
    EXPECT_FALSE(old);
    EXPECT_EQ(SyncService::Get(50), maker.things[1]->esse);
}

TEST_F(SyncTest, TheObjectsThatACutEndsAreToldBeforeAllElse)
{
    Receive(SyncEvent::Apply, Of(50, 1, "player"));
    server.Control("cut?server=center");
    // Destroy, then the Setting with which a client that is back asks for the gap.
    EXPECT_TRUE(Until([&] {
        // The event numbers are joined in the order of the log, so a 3 for Destroy followed by a 1
        // for Setting gives the ending "31".
        std::string told;
        for (const Json& frame : server.Log("kind=frame&server=center"))
            if (frame["details"]["name"].ToText() == "sync")
                told += frame["details"]["event"].ToText();
        return told.ends_with("31");
    }));
}

TEST_F(SyncTest, SurvivesDamagedBytes)
{
    const Value payload = Packed::Write(Of(1));
    // The Queue sample has kinds 7, which is 1, 2 and 4 together, so damage can reach the
    // transform, the call and the data in one record.
    const std::pair<SyncEvent, Value> samples[] = {
        {SyncEvent::Queue,
         Of(Of(50, 7, 1, Of(origin, 0, Of(ToStream(Quat()))), Of(0, Of(1), 4), Of(Of(0, 300), Of(1, 2))))},
        {SyncEvent::Instance, Of(Creation(70, 2))},
        {SyncEvent::Apply, Of(50, 2, 50)},
        {SyncEvent::Assign, Of(1, Of(50, 70), "player")},
        {SyncEvent::Setting, Of(3, 12)},
        {SyncEvent::Broadcast, Of(origin, 1, payload, "bob")},
        {SyncEvent::Time, Of(2, origin, Of(1, 2, payload, Of(origin), 0, origin))},
        {SyncEvent::Destroy, Of(Of(70))}};
    struct : ThingMaker, BroadcastListener, TimeListener
    {
    } listener;
    SyncService::StartInit(&listener);
    Log::SetConsole(false);
    for (const auto& [event, sample] : samples)
        Fuzz(MessagePack::Write(sample), 500, [event](const std::string& bytes) {
            if (const Result<Value> body = MessagePack::Read(bytes))
                Receive(event, *body);
            // Damaged records that were still accepted would stay queued, so an Apply without
            // records runs them before the next round.
            Apply(nil);
        });
    Log::SetConsole(true);
}

TEST_F(SyncTest, AnEntityCarriesItsRolesAndFollowsItsAgent)
{
    EntityMaker entities;
    SyncService::StartInit(&entities);
    Receive(SyncEvent::Instance, Of(Creation(60, 2)));
    const EntityWorld& world = *EntitySystems::World();
    const Entity entity = entities.thing->entity;
    EXPECT_EQ(world.Get<SyncNetworkIdentity>(entity).Id, 60);
    EXPECT_FALSE(world.Has<OwnExcuter>(entity));

    const Value scale = ToStream(Vec3f{2, 2, 2}).WireForm();
    // Kind 1 alone: the place (2, 1), then rotation and scale. The entity moves to x 2 while the
    // scene object stays at 0, since here the view drives the entity. The three equal scales
    // become the entity's single 2.
    Apply(Of(Of(60, 1, 1, Of(SerializeInt::Int2Byte(2, 1), 0, Of(ToStream(Quat()).WireForm(), scale)))));
    Frame::Run();
    EXPECT_EQ(world.Get<LocalTransform>(entity).position.x, 2);
    EXPECT_EQ(world.Get<LocalTransform>(entity).scale, 2);
    EXPECT_EQ(entities.thing->Object().Position().x, 0);
    EXPECT_EQ(entities.thing->Object().Find<Scripts::TransformView>()->SyncScale().z, 2);

    Receive(SyncEvent::Apply, Of(60, 1, "player"));
    Receive(SyncEvent::Assign, Of(1, Of(60), "player"));
    EXPECT_TRUE(world.Has<OwnExcuter>(entity) && world.Has<AgentExcuter>(entity));
    Receive(SyncEvent::Apply, Of(60, 1, "bob"));
    EXPECT_FALSE(world.Has<OwnExcuter>(entity));

    Receive(SyncEvent::Setting, Of(3, 12));
    // With blocks of 12 a position goes down to the lower edge, also below zero: x -1 gives -12
    // and z 13 gives 12. Cutting off toward zero would give 0 for x.
    entities.thing->esse->position = {-1, 0, 13};
    EXPECT_EQ(SerializeInt::Byte2Vector(SyncService::BlockPosition(*entities.thing->esse)), (Vec2i{-12, 12}));
}

TEST_F(SyncTest, AnAnimatorFollowsItsAgentFrameByFrame)
{
    using Scripts::AnimatorView;
    Thing& thing = *maker.things[1];
    const auto* animator = thing.Object().Add<Animator>();
    auto* view = thing.Object().Add<AnimatorView>();
    view->SetLayerSynchronized(1, AnimatorView::SynchronizeType::Continuous);
    view->SetParameterSynchronized("speed", AnimatorView::ParameterType::Float,
                                   AnimatorView::SynchronizeType::Continuous);
    view->Bind(*thing.esse);
    StreamReader twoSamples(ValueArray{2, 2, 0.25f, 1.5f, 0.75f, 3.0f});
    view->Receive(twoSamples, {});
    // The stream holds two counts and then two samples of a weight and a speed. An update takes
    // one sample; the third finds none left and keeps the last values.
    for (const auto& [weight, speed] : {std::pair(0.25f, 1.5f), {0.75f, 3.0f}, {0.75f, 3.0f}})
    {
        view->OnUpdate();
        EXPECT_EQ(animator->LayerWeight(1), weight);
        EXPECT_EQ(animator->GetFloat("speed"), speed);
    }
}

TEST_F(ClientTest, OfflineARoomAndItsObjectsNeedNoServer)
{
    Client::SetOfflineMode(true);
    OfflineGame game;
    RoomConnect::ConnectGame("room", &game);
    EXPECT_THROW(RoomConnect::ConnectGame("room", &game), std::logic_error);
    EXPECT_TRUE(RoomConnect::JoinGame(true, [&] { game.stages += "sync "; }));
    RoomConnect::ReadyGame(&game);
    RoomConnect::StartInitGame(&game);
    RoomConnect::FinishInitGame();
    constexpr uint8_t room = 2;
    // Only the failed reconnect adds a stage, "lost"; the successful one leaves the string alone.
    for (const bool success : {true, false})
        Client::Of(room).listener->OnReconnect(success);
    EXPECT_EQ(game.stages, "enter sync ready all init start lost ");

    constexpr int count = 600; // the local ids wrap twice
    for (int key = 0; key < count; key++)
        SyncService::InstanceSelf(key, 3, {});
    // The full count shows that an id still in use does not push out its object after the wrap.
    EXPECT_EQ(SyncState::Get().objects.All().size(), count);
    const Ref<Thing> thing = game.things[count - 1];
    thing->Add(4);
    // Even offline the call does not run inside Add but comes back later, so the count is still 0
    // here.
    EXPECT_EQ(thing->calls, 0);
    EXPECT_TRUE(Until([&] { return thing->esse->GetDataInt(0) == 4; }));

    // This pointer outlives the room: destroying or calling an object that has already gone must
    // do no harm.
    const EssePtr kept = thing->esse;
    RoomConnect::LeaveGame(false, {});
    Frame::Run();
    EXPECT_FALSE(thing || RoomConnect::inRoom());
    kept->Destroy();
    EXPECT_FALSE(kept->Message("Add", {1}));
}

TEST(MessageCache, HoldsAtMost64Calls)
{
    MessageCache table("Many", Thing::Messages());
    // The table starts with one entry, so 63 more fill it and the last one stands at 63.
    for (int i = 1; i < 64; i++)
        table.Add(StandingMessage("Add"), &Thing::Add);
    EXPECT_EQ(table.IndexOf("Add"), 63);
    EXPECT_THROW(table.Add({"More"}, &Thing::Add), std::logic_error);
}

TEST(SerializeTypes, FindsCodecsBySymbol)
{
    EXPECT_EQ(SerializeTypes::GetFormatter("p"), SerializeTypes::GetFormatter<PlayerPtr>());
    EXPECT_FALSE(SerializeTypes::GetFormatter("place"));
    SerializeTypes::Register("place", PositionSerializeFormatter());
    EXPECT_EQ(SerializeTypes::GetFormatter("place"), SerializeTypes::GetFormatter("3"));
}

}
