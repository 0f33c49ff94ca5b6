/*
 * Tests how controls are made from definitions and templates, joined to network objects, kept in
 * step and ended. Make gives a control of its own, without a network object. Bind puts one into
 * toBind and asks the sync service for an instance, and the service calls back OnInstance, which
 * hands the control over. Tests change info before Make to shape the controls that follow, and let
 * time pass in whole frames.
 */
#include "game/objects/bases/BaseControl.h"

#include "engine/base/values/MessagePack.h"
#include "engine/tree/assets/Scenes.h"
#include "engine/world/EntityCollider.h"
#include "engine/world/Rigidbody.h"
#include "framework/attributes/AttrService.h"
#include "framework/client/logic/sync/SyncService.h"
#include "framework/core/geometry/EngineTools.h"
#include "game/objects/bases/BaseEngine.h"
#include "game/objects/entities/CastData.h"
#include "game/objects/services/DataService.h"
#include "game/objects/services/EngineService.h"
#include "game/objects/services/Formatters.h"
#include "tests/game/objects/ObjectScene.h"
#include "tests/support/TestSkin.h"

namespace Qel { namespace {

using namespace Corvane::Logic;

// Counts its hooks, so that a test can tell one call from two.
struct MortalControl : TestControl
{
    void OnTime() override { timeOuts++; }
    void OnReady() override { readies++; }
    void OnRecovery() override { recoveries++; }
    int timeOuts = 0;
    int readies = 0;
    int recoveries = 0;
};

// Binds controls to network objects through the offline sync service.
class BaseControlTest : public ObjectScene, public Referable, public SyncListener
{
protected:
    BaseControlTest()
    {
        // In the data of a control gold has index 0 and wood index 1, as the tests below use them.
        // The attr set after it starts gold at 10.
        Services::AttrService::single()->SetAttrs(
            Rows(R"([[1, 0, "attack", 0, 1, 0], [2, 0, "gold", 1, 0, 0], [3, 0, "wood", 1, 0, 0]])"));
        SyncService::StartInit(this);
        info.attr = Rows("[2, 10]");
    }
    // The service was given this fixture as its listener, so it has to be left before the fixture
    // goes.
    ~BaseControlTest() override { SyncService::Leave(true); }

    void OnInstance(int32_t, uint8_t, const PlayerPtr&, Vec3f, bool, NetworkEsse*,
                    const Created& created) override
    {
        // Hands over whatever Bind stored last, so toBind must be set before Instance is called.
        created(toBind);
    }
    MortalControl& Make() { return TestControl::Make<MortalControl>({}, info); }
    MortalControl& Bind(MortalControl& control)
    {
        toBind = &control;
        SyncService::Instance(0, 0, {});
        return control;
    }

    ObjectInfo info = TestControl::Definition(1);
    BaseControl* toBind = nullptr;
};

TEST_F(BaseControlTest, ATemplateGivesTheDefinitionAndAMasterTheSide)
{
    Classes::AddComponent<BaseControl>();
    const TestAssets assets(
        {TemplateOf("controls/pet", "BaseControl", R"({"detail": {"category": 4, "identity": 9,
        "attr": [2, 6], "baseInfo": {"collider": "Capsule", "height": 2, "radius": 0.5, "rigidbody": true}}})")});
    const TestControl& master = Make();
    const BaseControl& pet = *ControlService::single()->MakeControl("Pet", ObjectControl::Ai, {1, 0, 0},
                                                                    FromEuler({0, 90, 0}), &master.Object());
    const EntityData record = World().Get<EntityData>(pet.GetEntity());
    // The template says identity 9, but the pet takes side 1 from its master. Its index is 1
    // because the master holds slot 0.
    EXPECT_EQ(std::tuple(record.index, record.category, record.identity, record.master, record.radius),
              std::tuple(1, 4, 1, master.GetEntity(), 0.5f));
    EXPECT_EQ(ControlService::single()->Get(pet.GetEntity()), &pet);
    EXPECT_THAT(FacingOf(pet.GetEntity()), IsAt(0, 0, 1));
    // The body is 2 high, so the centre of the collider lies 1 above the position.
    EXPECT_THAT(World().Get<EntityCollider>(pet.GetEntity()).centre, IsAt(0, 1, 0));
    EXPECT_FALSE(pet.Object().Find<Rigidbody>()->useGravity);
    EXPECT_EQ(pet.data->Get(0), 6);

    // Rigidbody is no control, so the call throws. The count of 2, for master and pet, shows that
    // the failed call keeps no slot.
    EXPECT_THROW(ControlService::single()->MakeControl(info, ComponentType::Of<Rigidbody>(), {}, {}, {}),
                 std::logic_error);
    EXPECT_EQ(ControlService::single()->SlotCount(), 2);

    // The same template takes a name or a whole definition: a name replaces the skin, a definition
    // brings its own identity.
    const auto make = [](auto given) {
        return ControlService::single()->MakeControl("Pet", given, ObjectControl::Base, {}, {});
    };
    EXPECT_EQ(make(std::string_view("Dog"))->detail.skin, "Dog");
    const ObjectInfo& given = make(info)->detail;
    EXPECT_EQ(std::tuple(given.identity, given.baseInfo.height), std::tuple(1, 2))
        << "it has the template's body";
}

TEST_F(BaseControlTest, ASkinThatItsTemplateBringsIsTurned)
{
    SceneObject* object = SceneObject::New("Pet");
    BaseControl& pet = *object->Add<BaseControl>();
    pet.skin = SceneObject::New("Skin", object);
    pet.skin->Add<TestSkin>();
    // The fields were set in code here, so the hook is called by hand, and only once the skin is
    // in place.
    pet.OnFieldsSet();
    ControlService::single()->MakeControl(*object)->UpdateRotation(FromEuler({0, 90, 0}));
    EXPECT_THAT((pet.skin->Rotation() * Vec3f{0, 0, 1}), IsAt(1, 0, 0));
}

TEST_F(BaseControlTest, KeysNameDefinitions)
{
    const auto service = ControlService::single();
    // Both definitions have the id 5. The key also holds the type in its high bits, 0xC000 + 5 for
    // a target, so the two do not collide.
    service->SetTarget(PackedRow<ObjectInfo>(R"({"id": 5, "name": "flag", "base": {}})"));
    service->SetObject(PackedRow<ObjectInfo>(R"({"id": 5, "name": "box", "base": {}})"));
    EXPECT_EQ(service->MakeKey(ControlType::Target, 5), 0xC005);
    EXPECT_EQ(service->GetInfo(0xC005)->refInfo.name, "flag");
    EXPECT_EQ(service->GetInfo(service->MakeKey(ControlType::Object, 5))->refInfo.name, "box");
    // A type that is not known gives nothing, while the key below, which has no definition,
    // throws.
    EXPECT_FALSE(service->GetInfo(service->MakeKey(ControlType(7), 5)));
    EXPECT_THROW(service->GetInfo(0x8006), std::logic_error);
    EXPECT_THROW(service->SetTarget(Rows("[5]")), std::logic_error);
}

TEST_F(BaseControlTest, KeepsItsDataInStepWithItsNetworkObject)
{
    MortalControl& control = Make();
    // The change is kept although GetData gives 0 until the control is registered. It shows up in
    // the sum below: 10 from the definition, 1 from here and 4 more make 15.
    control.UpdateData("gold", 1);
    EXPECT_EQ(control.GetData(0), 0) << "it is not registered";
    Bind(control);
    EXPECT_EQ(ObjectService::GetObject<Life>(World().Get<EntityData>(control.GetEntity()).id), &control);

    const uint8_t indexes[] = {0, 1};
    int32_t values[] = {4, 2};
    control.UpdateData(indexes, values);
    // UpdateData writes the new totals back over the changes that were passed in.
    EXPECT_THAT(values, testing::ElementsAre(15, 2));
    EXPECT_EQ(control.GetData<int32_t>(0), 15);
    const std::string keys[] = {"wood"};
    int32_t more[] = {5};
    control.UpdateData(keys, more);
    EXPECT_EQ(control.GetData<int32_t>(1), 7);
    // Ties item 3 to index 100. The two item updates add up to 1.5 there, and the one for object
    // 3, which has no index, leaves it alone.
    DataService::single()->SetIndex(INFO_TYPE::ITEM, 3, 100);
    control.UpdateExt(INFO_TYPE::ITEM, 3, 0.5f);
    control.UpdateExt(INFO_TYPE::ITEM, 3, 1);
    control.UpdateExt(INFO_TYPE::OBJECT, 3, 9);
    EXPECT_EQ(control.GetData(100), 1.5f);

    StreamWriter snapshot;
    control.InitData(snapshot);
    StreamReader reader(snapshot.ToArray());
    // The copy has no network object, so its data is compared directly and not through GetData.
    BaseControl& copy = Make();
    copy.OnInitData(reader);
    EXPECT_EQ(copy.data->ToString(), control.data->ToString());
}

TEST_F(BaseControlTest, ItsLifeTimeCountsFromItsBirthOnEveryClient)
{
    StreamWriter meta;
    // Without a life time there is nothing to tell other clients, so the meta stays empty.
    Make().InitMeta(meta);
    EXPECT_EQ(meta.Count(), 0u);

    // Both controls should end 3 s after the birth of the original, though the copy is made at 2
    // s. The steps run 32, 14 and 3 frames: after 46 frames, at 2.875 s, neither has ended, and
    // after 49, at 3.0625 s, both time-outs are through.
    info.liveTime = 3;
    MortalControl& original = Make();
    original.InitMeta(meta);
    RunSeconds(2);
    MortalControl& copy = Make();
    StreamReader reader(meta.ToArray());
    copy.OnInitMeta(reader);
    RunSeconds(0.9f);
    EXPECT_EQ(original.timeOuts, 0);
    EXPECT_TRUE(copy.HasCalls("TimeOut"));
    RunSeconds(0.2f);
    EXPECT_EQ(original.timeOuts, 1);
    EXPECT_FALSE(copy.HasCalls("TimeOut"));
}

TEST_F(BaseControlTest, EndsOnceHoweverItIsAskedTo)
{
    MortalControl& plain = Make();
    MortalControl& bound = Bind(Make());
    MortalControl& early = Make();
    MortalControl& staying = Make();
    // A network object that is not registered yet. It is held here so that it lasts for the whole
    // test.
    const auto unregistered = std::make_shared<NetworkEsse>(&early);
    early.InitSync(*unregistered);
    // Each control is asked twice, and must still count one recovery.
    for (MortalControl* control : {&plain, &plain, &bound, &bound, &early, &early})
        control->Recovery();
    // Its end has to wait for the registration, which the Bind below brings.
    EXPECT_TRUE(early.IsExist());
    Bind(early);
    RunFrames(2);
    for (const MortalControl* control : {&plain, &bound, &early})
    {
        EXPECT_FALSE(control->IsExist() || control->IsActive());
        EXPECT_EQ(control->recoveries, 1);
    }
    EXPECT_EQ(World().Query<EntityData>().Count(), 1u);

    // The new control takes slot 0, which plain had. Destroying the object of plain later must not
    // empty that slot, or OnReady would miss the new control and the sum would be 1.
    MortalControl& next = Make();
    plain.Object().DestroyNow();
    ControlService::single()->OnReady();
    EXPECT_EQ(next.GetIndex(), 0);
    EXPECT_EQ(next.readies + staying.readies, 2);
}

TEST_F(BaseControlTest, TheNearestComesFirst)
{
    // Two of them are at distance 1 from the origin, and they must keep the order in which they
    // were given.
    EngineObject* far = &TestControl::Make({3, 0, 0});
    EngineObject* near = &TestControl::Make({-1, 0, 0});
    EngineObject* alike = &TestControl::Make({1, 0, 0});
    EXPECT_THAT(EngineTools::SortObjects(std::array{far, near, alike}, {}),
                testing::ElementsAre(near, alike, far));
}

TEST_F(BaseControlTest, ListsOfSidesAreKeptForTwoSeconds)
{
    const auto service = DataService::single();
    service->PlayerIdentity = 1;
    // An empty list is not kept, so the controls made next are seen at once.
    EXPECT_EQ(service->GetPlayers().size(), 0u);
    for (const int32_t side : {1, 0, 2, 3})
        TestControl::Make({}, TestControl::Definition(side));
    EXPECT_EQ(service->GetPlayers().size(), 1u);
    // Sides 2 and 3 are the others; side 0 is in neither list.
    EXPECT_EQ(service->GetOther().size(), 2u);
    Make();
    // Exactly 2 s later the kept list still serves, without the new control. One more frame renews
    // it.
    RunSeconds(2);
    EXPECT_EQ(service->GetPlayers().size(), 1u);
    Frame::Run();
    EXPECT_EQ(service->GetPlayers().size(), 2u);
}

TEST_F(BaseControlTest, TravelsInAStatusByItsId)
{
    RegisterObjectFormatters();
    EngineService::single()->SetBuff(PackedRow<Buff>(R"({"id": 7})"));
    // Bound, because it travels by the id of its network object.
    MortalControl& caster = Bind(Make());
    const Status sent = {true, 5, 1000, EngineService::single()->GetBuff(7), 2, &caster};
    const Value bytes = ToStream(sent).WireForm();
    std::span<const uint8_t> packed = bytes.BytesView();
    // The buff is packed as its id, a single byte, and the receiver finds the definition again by
    // it.
    EXPECT_TRUE(Same(MessagePack::Read(packed)->At(1), Value::Bytes("\x07")));
    const auto got = FromStream<Status>(bytes);
    // The first two fields are not sent: they were true and 5, and arrive as false and 0.
    EXPECT_EQ(std::tuple(got.ing, got.lastTime, got.time, got.buff, got.number, got.cast),
              std::tuple(false, 0, 1000, sent.buff, 2, sent.cast));

    // An id that nobody has gives null for a life as for a skill, and does not throw.
    EXPECT_FALSE(FromStream<Ref<Life>>(Value::Bytes("\x7f")));
    EXPECT_FALSE(FromStream<std::shared_ptr<const Skill>>(Value::Bytes("\x7f")));
    // In MessagePack the first byte announces an array of four, but one element follows, so the
    // reading runs out of data.
    EXPECT_THROW(FromStream<Status>(Value::Bytes("\x94\x01")), DataError);
    EXPECT_THROW(ToStream(Ref<Control>(&Make())).WireForm(), DataError);
}

TEST_F(BaseControlTest, ASceneThatEndsInMidActionLeavesNothing)
{
    // The scene ends after a few frames, in the middle of the 30 s life and the 5 s cast.
    info.liveTime = 30;
    MortalControl& caster = Bind(Make());
    EngineService::single()->MakeEngine(caster, SkillOf(R"({"castTime": 5})"), 0)->Set(&Make()).Ignition();
    const TestAssets assets({{"next", AssetKind::Scene, "[]"}});
    const auto loading = Scenes::Load("next");
    RunFrames(3);
    EXPECT_EQ(ControlService::single()->SlotCount(), 0);
    EXPECT_EQ(World().Query<EntityData>().Count() + World().Query<SkillData>().Count(), 0u);
    // Runs past both times, so that a call left behind by the old scene would strike here.
    RunSeconds(31);
}

}}
