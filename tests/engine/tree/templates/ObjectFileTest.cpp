/*
 * Checks reading object trees from JSON, copying them, laying changes over a template and writing
 * them back. Components describe their fields in a table, which ties names in the text to members.
 * References are written as "#id" and must end up pointing into the tree they belong to, whether
 * it was read, copied or saved and read again. ExpectTower makes that check for the tower used in
 * several tests, and a captured log shows what is said about mistakes.
 */
#include "engine/tree/templates/ObjectFile.h"

#include "engine/base/Log.h"
#include "engine/tree/Classes.h"
#include "engine/tree/templates/ObjectCopy.h"
#include "engine/tree/templates/Template.h"
#include "tests/engine/tree/Recorder.h"
#include "tests/support/TestAssets.h"

using testing::HasSubstr;

namespace {

struct Aim : Component
{
    Ref<SceneObject> target;
    float turnSpeed = 90;

    // The names given here are the keys used in the JSON. The table is built on the first call and
    // shared afterwards.
    static const FieldTable& Fields()
    {
        static const FieldTable table = FieldTable::Of<Aim>("Aim")
                                            .Add("target", &Aim::target, "What it points at")
                                            .Add("turnSpeed", &Aim::turnSpeed, "Degrees a second");
        return table;
    }
};

struct Tower : Component
{
    Ref<Aim> aim;
    std::vector<Ref<Component>> parts;

    static const FieldTable& Fields()
    {
        static const FieldTable table = FieldTable::Of<Tower>("Tower")
                                            .Add("aim", &Tower::aim, "Turns the head")
                                            .Add("parts", &Tower::parts, "What is upgraded with it");
        return table;
    }
};

// Stands for a component whose constructor fails, to show that the rest of its object is still
// read.
struct Broken : Component
{
    Broken() { throw std::runtime_error("no parts"); }
};

// "#head" is used before the head appears in the text, so references can't be settled while
// reading on. The type of the field picks the component: `aim` takes the Aim of the head. `parts`
// accepts any component, so "#head:1" adds the position, counted from 0 after the Recorder.
constexpr const char* towerText = R"({
    "name": "tower", "id": "tower", "position": [1, 2, 3],
    "components": [
        { "Tower": { "aim": "#head", "parts": ["#head:1"] } }
    ],
    "children": [
        { "name": "head", "id": "head", "rotation": [0, 90, 0],
          "components": [ { "Recorder": {} }, { "Aim": { "turnSpeed": 45, "target": "#tower" } } ] }
    ]
})";

class ObjectFileTest : public TreeTest
{
protected:
    void SetUp() override
    {
        TreeTest::SetUp();
        Classes::AddComponent<Aim>();
        Classes::AddComponent<Tower>();
        Classes::AddComponent(ComponentType::Of<Recorder>(), "Recorder");
    }

    // Compares addresses, not values: a reference that still pointed into the template or the
    // source of a copy would fail here.
    static void ExpectTower(const SceneObject& tower)
    {
        const SceneObject* head = tower.Child(0);
        const Aim* aim = head->Find<Aim>();
        EXPECT_EQ(tower.Find<Tower>()->aim.Get(), aim);
        EXPECT_EQ(tower.Find<Tower>()->parts[0].Get(), aim);
        EXPECT_EQ(aim->target.Get(), &tower);
        EXPECT_EQ(aim->turnSpeed, 45);
        EXPECT_LT(Distance(tower.LocalPosition(), {1, 2, 3}), 1e-5f);
        EXPECT_LT(AngleBetween(head->LocalRotation(), FromEuler({0, 90, 0})), 0.1f);
    }
};

}

TEST_F(ObjectFileTest, ReferencesOfACopyPointIntoTheCopy)
{
    const auto read = Template::Read("elements/tower", towerText);
    ASSERT_TRUE(read) << read.ErrorText();
    const SceneObject& root = static_cast<const Template&>(**read).Root();
    EXPECT_TRUE(told.empty()) << "nothing runs in a template";

    SceneObject* outer = SceneObject::New("outer");
    outer->SetPosition({10, 0, 0});
    // The position of the root is kept relative to the new parent: it stays (1, 2, 3) locally
    // although `outer` stands at (10, 0, 0).
    SceneObject* copy = Instantiate(root, outer);
    EXPECT_THAT(told, testing::ElementsAre("head create", "head enable"));
    ExpectTower(*copy);
    EXPECT_EQ(copy->Name(), "tower");
    // A copy made from a living object has its references redirected just like one made from a
    // template.
    ExpectTower(*Instantiate(*copy));

    // The position given here is in world space, so the place of `outer` doesn't shift it.
    const SceneObject* placed = Instantiate(root, Vec3f{5, 5, 5}, Quat(), outer);
    EXPECT_LT(Distance(placed->Position(), {5, 5, 5}), 1e-5f);
}

TEST_F(ObjectFileTest, AnObjectSaysOnlyWhereItDiffersFromItsTemplate)
{
    Assets::SetLoader<Template>(Template::Read);
    // "circle" names itself as its template. Reading it has to end, with one message in the log.
    const TestAssets assets({{"tower", AssetKind::Template, towerText},
                             {"circle", AssetKind::Template, R"({"template": "circle"})"}});
    const Log::Capture log;
    // The first object adds an Aim to the root, changes the Aim of the existing head and adds the
    // child "flag". The child called "head" is matched with the template's, so there are two
    // children, not three.
    const auto read = ObjectFile::Read("map", R"([
        { "template": "tower", "scale": [2, 2, 2], "components": [ { "Aim": { "target": "#head" } } ],
          "children": [ { "name": "head", "id": "head", "components": [ { "Aim": { "turnSpeed": 10 } } ] },
                        { "name": "flag" } ] },
        { "template": "tower" },
        { "template": "circle" } ])");
    ASSERT_TRUE(read);
    const SceneObject& changed = *(*read)[0];
    ASSERT_EQ(changed.ChildCount(), 2u);
    const SceneObject& head = *changed.Child(0);
    EXPECT_EQ(changed.Find<Aim>()->target.Get(), &head);
    // The change went into the Aim from the template instead of adding a second one. Its target
    // wasn't mentioned and still comes from the template, pointing at the new root.
    ASSERT_EQ(head.FindAll<Aim>().size(), 1u);
    EXPECT_EQ(head.Find<Aim>()->turnSpeed, 10);
    EXPECT_EQ(head.Find<Aim>()->target.Get(), &changed);
    // Position (1, 2, 3) from the template plus scale (2, 2, 2) from the object gives (3, 4, 5),
    // which checks both at once.
    EXPECT_LT(Distance(changed.LocalPosition() + changed.LocalScale(), {3, 4, 5}), 1e-5f);
    // The changes to the first object left the template itself as it was.
    ExpectTower(*(*read)[1]);
    EXPECT_TRUE(told.empty()) << "nothing runs before it is in a scene";
    EXPECT_EQ(log.Count("circle: line 1: "), 1u);
}

TEST_F(ObjectFileTest, SavedTreesReadBackWithTheirReferences)
{
    auto read = ObjectFile::Read("tower", towerText);
    ASSERT_TRUE(read);
    // These are bare pointers; `read` goes on owning the objects and must outlive the writing.
    SceneObject* const roots[] = {read->front().get()};
    const std::string text = ObjectFile::Write(roots).WritePretty();
    EXPECT_THAT(text, testing::Not(HasSubstr("scale"))) << "defaults are left out";
    const auto again = ObjectFile::Read("saved", text);
    ASSERT_TRUE(again) << again.ErrorText();
    ExpectTower(*again->front());
}

TEST_F(ObjectFileTest, MistakesAreToldWithFileLineAndNearestName)
{
    Log::Capture log;
    const auto read = ObjectFile::Read("maps/one", R"([
        { "name": "a", "positon": [0, 0, 0],
          "components": [
              { "Towr": {} },
              { "Aim": { "turnSped": 1,
                         "target": "#nobody" } }
          ] }
    ])");
    // Misspelt names and a reference to nobody are logged, but the object is still made with the
    // parts that were understood.
    ASSERT_TRUE(read);
    EXPECT_NE((*read)[0]->Find<Aim>(), nullptr);
    std::vector<std::string> lines;
    for (const auto& line : log.Lines())
        lines.push_back(line.text);
    using testing::AllOf;
    EXPECT_THAT(lines,
                testing::ElementsAre(AllOf(HasSubstr("maps/one: line 2: "), HasSubstr("\"position\"")),
                                     AllOf(HasSubstr("maps/one: line 4: "), HasSubstr("\"Tower\"")),
                                     AllOf(HasSubstr("maps/one: line 5: "), HasSubstr("\"turnSpeed\"")),
                                     AllOf(HasSubstr("maps/one: line 6: "), HasSubstr("#nobody"))));

    Classes::AddComponent(ComponentType::Of<Broken>(), "Broken");
    // A single object without a list around it is read as a list of one.
    const auto rest =
        ObjectFile::Read("maps/two", R"({ "components": [ { "Broken": {} }, { "Aim": {} } ] })");
    EXPECT_NE((*rest)[0]->Find<Aim>(), nullptr);
    EXPECT_EQ(log.Count("maps/two: line 1: component.Broken can't be made: no parts"), 1u);

    // Text that breaks off, or that holds neither an object nor a list, fails as a whole, unlike
    // the single mistakes above.
    EXPECT_FALSE(ObjectFile::Read("maps/two", "{ \"name\": "));
    EXPECT_FALSE(ObjectFile::Read("maps/two", "3"));
}
