/*
 * Checks the life of scene objects: activation, destruction, references, the search for
 * components, places and order among siblings. Most tests let components record their callbacks,
 * change the tree, run a frame and compare the list. A recurring rule is that what has ended is
 * told nothing more, reads as null through a reference, and takes its waiting calls and coroutines
 * with it.
 */
#include "engine/run/Routines.h"
#include "engine/run/Tasks.h"
#include "engine/tree/Frame.h"
#include "tests/engine/tree/Recorder.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class SceneObjectTest : public TreeTest
{
};

struct Named
{
    virtual ~Named() = default;
    virtual std::string Title() const = 0;
};

struct Base : Component
{
};

// Named is a second base and no component, so a pointer to it differs from one to the component
// itself. Searches and references have to convert between the two.
struct Derived : Base, Named
{
    std::string Title() const override { return "derived"; }
};

}

TEST_F(SceneObjectTest, InactiveObjectsAreCreatedAtTheirFirstActivation)
{
    SceneObject* parent = SceneObject::New("parent");
    parent->SetActive(false);
    SceneObject* child = SceneObject::New("child", parent);
    // Nothing is told yet, not even the creation, as the parent is inactive.
    child->Add<Recorder>();
    Frame::Run();
    EXPECT_THAT(told, IsEmpty());
    EXPECT_FALSE(child->IsActiveInHierarchy());

    parent->SetActive(true);
    EXPECT_THAT(told, ElementsAre("child create", "child enable"));
    // Off, on and off again before any frame. The start that was due must be dropped, and the
    // creation is not told a second time.
    parent->SetActive(false);
    parent->SetActive(true);
    parent->SetActive(false);
    told.clear();
    Frame::Run();
    EXPECT_THAT(told, IsEmpty());

    child->DestroyNow();
    // It was already disabled with its parent, so the end brings no second disable.
    EXPECT_THAT(told, ElementsAre("child destroy"));
}

TEST_F(SceneObjectTest, KeepsItsTurnWhenItComesBack)
{
    SceneObject* first = SceneObject::New("first");
    for (SceneObject* object : {first, SceneObject::New("second")})
        object->Add<Recorder>();
    Frame::Run();
    // Going off and on between frames must not put the object behind the second one, nor start it
    // again.
    first->SetActive(false);
    first->SetActive(true);
    told.clear();
    Frame::Run();
    EXPECT_THAT(told, ElementsAre("first update", "second update", "first late", "second late", "first gui",
                                  "second gui"));
}

TEST_F(SceneObjectTest, DestroyedReadsAsNoneEverywhere)
{
    SceneObject* object = SceneObject::New("a");
    SceneObject* child = SceneObject::New("child", object);
    const Ref<SceneObject> childRef = child;
    Ref<Recorder> component = child->Add<Recorder>();
    Ref<Named> named = child->Add<Derived>();
    bool called = false;
    component->CallLater("late", 0, [&] { called = true; });
    // Wraps the function so that calling it does nothing once the component's life is over.
    auto guarded = component->life.Guard([&] { called = true; });

    // Only marks the object, so the references still hold. DestroyNow ends it and its child at
    // once, even when already marked.
    object->Destroy();
    EXPECT_TRUE(childRef && component && named) << "until the end of the frame it reads as present";
    object->DestroyNow();
    EXPECT_FALSE(childRef || component || named);
    guarded();
    // Would run the timed call if it had outlived its component.
    Frame::Run();
    EXPECT_FALSE(called);
}

TEST_F(SceneObjectTest, CallbacksMayDestroyWhatIsWalkedOver)
{
    struct Ending : Component
    {
        void OnUpdate() override
        {
            // Walks over a copy, as DestroyNow changes the list of roots. One of these roots holds
            // the component that is running.
            for (SceneObject* root : std::vector(ObjectTree::Get().Roots()))
                root->DestroyNow();
        }
        // Puts a new child under an object that is just ending. The child has to go with it and is
        // never told of a creation.
        void OnDestroy() override { SceneObject::New("late", &Object())->Add<Recorder>(); }
    };
    struct Moved : Component
    {
        void OnParentChange(bool) override { ADD_FAILURE() << "told after its end"; }
    };
    SceneObject::New("ending")->Add<Ending>();
    SceneObject::New("next")->Add<Recorder>();
    told.clear();
    Frame::Run();
    // The starts came before the updates, so "next" had started. It is destroyed before its turn
    // to update, which then has to be skipped.
    EXPECT_THAT(told, ElementsAre("next start", "next disable", "next destroy"));
    EXPECT_THAT(ObjectTree::Get().Roots(), IsEmpty());

    SceneObject* object = SceneObject::New("ended");
    object->Add<Moved>();
    object->DestroyNow();
    // The pointer can still be used after the end. Moving the object tells its components nothing,
    // and a component added to it reads as none.
    object->SetParent(SceneObject::New("parent"));
    EXPECT_FALSE(Ref<Recorder>(object->Add<Recorder>()));
}

TEST_F(SceneObjectTest, WaitingCoroutinesEndBeforeTheMemoryOfTheirOwner)
{
    struct Waits : Component
    {
        struct Note
        {
            Waits& owner;
            // Reaches through the component to its object, so the coroutine has to be destroyed
            // while both still exist.
            ~Note() { owner.Object().SetLayer(1); }
        };
        Task<> Wait(Task<> task)
        {
            const Note note{*this};
            co_await task;
            ADD_FAILURE() << "went on after its owner ended";
        }
    };
    TaskSource<> source;
    SceneObject* object = SceneObject::New("a");
    object->Add<Waits>()->Wait(source.GetTask()).Detach();
    object->Destroy();
    Frame::Run();
    // The coroutine is gone by now, so finishing its task continues nobody.
    source.Finish();
    Frame::Run();
}

TEST_F(SceneObjectTest, NothingPendingReachesTheNextLifeOfAPooledObject)
{
    Recorder* component = SceneObject::New("pooled")->Add<Recorder>();
    Frame::Run();
    // The first of three things left waiting on the component, followed by a routine and a task.
    // Each would write a "late" line if it survived.
    component->CallRepeating("beat", 0, 0, [this] { told.push_back("late call"); });
    component->StartRoutine([](std::vector<std::string>& told) -> Routine {
        co_yield Wait::Frame();
        told.push_back("late step");
    }(told));
    const TaskSource<> source;
    // The unused first parameter binds the coroutine to the life of the component, as the hidden
    // object of a method would.
    [](Recorder&, std::vector<std::string>& told, Task<> task) -> Task<> {
        co_await task;
        told.push_back("late task");
    }(*component, told, source.GetTask())
                                                                      .Detach();
    // Ends what waits while the component itself lives on and goes on updating. A new call may
    // take the old name "beat" right away.
    component->EndPendingWork();
    source.Finish();
    component->CallLater("beat", 0, [this] { told.push_back("next life"); });
    told.clear();
    Frame::Run();
    EXPECT_THAT(told, ElementsAre("pooled update", "next life", "pooled late", "pooled gui"));
}

TEST_F(SceneObjectTest, ComponentsAreFoundByClassBaseAndInterface)
{
    SceneObject* parent = SceneObject::New("parent");
    SceneObject* object = SceneObject::New("a", parent);
    object->Add<Recorder>();
    Derived* derived = object->Add<Derived>();
    EXPECT_EQ(object->Find<Derived>(), derived);
    EXPECT_EQ(object->Find<Base>(), derived);
    EXPECT_EQ(object->Find<Named>(), static_cast<Named*>(derived));
    // Asked with a type at run time, the search gives the component and not its Named part.
    EXPECT_EQ(object->Find(ComponentType::Of<Named>()), derived);
    EXPECT_EQ(parent->FindInChildren<Named>(), static_cast<Named*>(derived));
    // The derived component already counts as a Base, so nothing is added.
    EXPECT_EQ(object->FindOrAdd<Base>(), derived);
    object->SetActive(false);
    // The search below the parent leaves out inactive objects.
    EXPECT_THAT(parent->FindBelow<Base>(), IsEmpty());
    object->Remove(derived);
    EXPECT_EQ(object->Find<Base>(), nullptr);
}

TEST_F(SceneObjectTest, PlacesFollowTheParent)
{
    SceneObject* parent = SceneObject::New("parent");
    SceneObject* child = SceneObject::New("child", parent);
    child->SetLocalPosition({1, 0, 0});
    // Changes when the place in the world does, even if only the parent moved.
    const uint32_t version = child->PlaceVersion();
    parent->SetPlace({10, 0, 0}, FromEuler({0, 90, 0}));
    EXPECT_NE(child->PlaceVersion(), version);
    // The quarter turn around y takes (1, 0, 0) to (0, 0, -1), and the parent's (10, 0, 0) is
    // added to it.
    EXPECT_LT(Distance(child->Position(), {10, 0, -1}), 1e-5f);

    child->SetPosition({0, 0, 0});
    EXPECT_LT(Length(child->Position()), 1e-5f);
    SceneObject* other = SceneObject::New("other");
    other->SetLocalScale({2, 2, 2});
    other->SetPosition({5, 5, 5});
    // Keeps the place in the world, so under a parent of scale 2 the local scale becomes 0.5.
    child->SetParent(other, SceneObject::Keep::World);
    EXPECT_LT(Length(child->Position()), 1e-5f);
    EXPECT_LT(Distance(child->Scale(), {1, 1, 1}), 1e-5f);
    // Without that choice the local values stay, which is why the 0.5 is still there under the
    // parent of scale 1.
    child->SetParent(parent);
    EXPECT_LT(Distance(child->LocalScale(), {0.5f, 0.5f, 0.5f}), 1e-5f);
    // A parent below its own child would close a ring, so this is refused.
    EXPECT_THROW(parent->SetParent(child), std::logic_error);
}

TEST_F(SceneObjectTest, AMovedChildBecomesTheLast)
{
    SceneObject* parent = SceneObject::New("parent");
    SceneObject* first = SceneObject::New("1", parent);
    SceneObject* second = SceneObject::New("2", parent);
    // Setting the same parent again still counts as a move and puts the child last, so the order
    // is now 2, 1.
    first->SetParent(parent);
    EXPECT_EQ(first->SiblingIndex(), 1u);
    // An index beyond the end means the last place, so the order is 1, 2 again.
    second->SetSiblingIndex(9);
    EXPECT_EQ(parent->Child(0), first);
}

TEST_F(SceneObjectTest, KeptObjectsOutliveTheScene)
{
    SceneObject* root = SceneObject::New("root");
    SceneObject* kept = SceneObject::New("kept", root);
    kept->Add<Recorder>();
    // Takes the object out of its parent and makes it a root, so that the end of the old root does
    // not reach it or what lies below it.
    kept->KeepAcrossScenes();
    SceneObject::New("below", kept)->Add<Recorder>();
    Frame::Run();
    told.clear();
    ObjectTree::Get().EndScene();
    // Neither the kept object nor its child is disabled or destroyed on the way.
    EXPECT_THAT(told, IsEmpty());
    EXPECT_THAT(ObjectTree::Get().Roots(), ElementsAre(kept));
}
