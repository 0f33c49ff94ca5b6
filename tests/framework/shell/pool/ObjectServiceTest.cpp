/*
 * Takes objects from the pool, gives them back and takes them again, to see what a used object
 * keeps and what is reset. Objects wait under a name made of their group and template, such as
 * "Effects-Boom", and the one returned first goes out first. The scene and the cache are shared by
 * the whole process, so the fixture ends both after each test.
 */
#include "framework/shell/pool/ObjectService.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/tree/Frame.h"
#include "engine/tree/ObjectTree.h"
#include "engine/tree/templates/Template.h"
#include "framework/shell/pool/CacheService.h"
#include "framework/shell/pool/PoolUse.h"
#include "tests/support/TestAssets.h"

#include <gmock/gmock.h>

namespace Qel { namespace {

// Two components without content of their own, so a test can tell which one an object already had
// before it was reused.
struct PooledFuse : Component
{
};
struct PooledSmoke : Component
{
};

class ObjectServiceTest : public testing::Test
{
protected:
    ObjectServiceTest()
    {
        Assets::SetLoader<Template>(Template::Read);
        Clock::SetStep(0.5);
        // Away from the origin, so that world and local positions differ and a mix-up of the two
        // shows.
        container->SetLocalPosition({10, 0, 0});
        pool.SetContainer(container);
    }
    ~ObjectServiceTest() override
    {
        ObjectTree::Get().EndScene();
        CacheService::single()->OnDestroy();
        Clock::SetStep(0);
    }

    const TestAssets assets{
        {{"effects/boom", AssetKind::Template,
          R"({"position": [1, 2, 3], "scale": [1, 3, 1], "children": [{"name": "fuse"}]})"}}};
    SceneObject* container = SceneObject::New("Container");
    ObjectService pool;
};

TEST_F(ObjectServiceTest, HandsOutTheOldestWithoutLoading)
{
    SceneObject* first = pool.GetObj("Effects", "Boom");
    SceneObject* second = pool.MakeEffect("Boom", nullptr);
    EXPECT_EQ(first->Name(), "Effects-Boom");
    EXPECT_TRUE(Same(second->Position(), Vec3f(10, 0, 0)));
    // Returned before `first`, so `second` has waited longest and has to come out first below,
    // though it was made later.
    pool.DestroyObj(second);
    pool.DestroyObj(first);
    EXPECT_FALSE(second->IsActive());
    EXPECT_EQ(second->Parent(), nullptr);

    // Takes the place of the fixture's assets and has no template, so the objects below can only
    // come from the pool.
    const TestAssets none({});
    EXPECT_EQ(pool.MakeEffect("Boom", {4, 5, 6}, {}), second);
    EXPECT_TRUE(second->IsActiveInHierarchy());
    // The effect was asked for at (4, 5, 6) in the world. Below the container at x = 10 this gives
    // a local x of 4 - 10 = -6.
    EXPECT_TRUE(Same(second->LocalPosition(), Vec3f(-6, 5, 6)));
    EXPECT_EQ(pool.GetObj("Effects", "Boom"), first);
}

TEST_F(ObjectServiceTest, HasTheScaleOfItsTemplateInEachUse)
{
    SceneObject* parent = SceneObject::New("Large");
    parent->SetLocalScale({2, 2, 2});
    // From the second round on, the object comes back with the (5, 5, 5) of its last use and must
    // be given (1, 3, 1) again. The parent's scale of 2 doesn't enter into the local scale.
    for (int use = 0; use < 3; use++)
    {
        SceneObject* boom = pool.MakeEffect("Boom", parent);
        EXPECT_TRUE(Same(boom->LocalScale(), Vec3f(1, 3, 1)));
        boom->SetLocalScale({5, 5, 5});
        pool.DestroyObj(boom);
    }
}

TEST_F(ObjectServiceTest, SkipsADestroyedEntryAndLogsAMissingTemplate)
{
    const Ref<SceneObject> stale = pool.GetObj("Effects", "Boom");
    pool.DestroyObj(stale.Get());
    // The object is destroyed while its entry still waits in the pool. Handing out that entry
    // would give a dead object, which the new Ref would show as empty.
    stale->DestroyNow();
    EXPECT_TRUE(Ref<SceneObject>(pool.GetObj("Effects", "Boom")));

    const Log::Capture log;
    EXPECT_EQ(pool.MakeSkin("Tank", nullptr), nullptr);
    EXPECT_EQ(log.Count("GetObj miss: Skins-Tank"), 1u);
}

TEST_F(ObjectServiceTest, AnEmptyObjectIsReusedByNameAndKeepsItsComponents)
{
    SceneObject& object = pool.MakeEmpty<PooledFuse>("skill1203")->Object();
    EXPECT_EQ(object.Name(), "Empty-skill1203");
    pool.DestroyObj(&object);
    // Empty objects are filed by name alone. Asking for another component under the same name
    // gives the same object, with the old PooledFuse still on it.
    EXPECT_EQ(&pool.MakeEmpty<PooledSmoke>("skill1203")->Object(), &object);
    EXPECT_NE(object.Find<PooledFuse>(), nullptr);
}

TEST_F(ObjectServiceTest, NothingOfOneUseActsOnTheNext)
{
    SceneObject* boom = pool.GetObj("Effects", "Boom");
    const PoolRef<SceneObject> kept = boom;
    std::vector<std::string> fired;
    boom->Child(0)->Add<PooledFuse>()->CallLater("Burn", 1, [&] { fired.push_back("own child"); });
    // The guest is a pooled object of its own that only sits below `boom`. Returning `boom` must
    // cancel the call of its template's child but leave the guest's call running.
    pool.MakeEffect("Boom", boom)->Add<PooledFuse>()->CallLater("Burn", 1, [&] { fired.push_back("guest"); });
    EXPECT_EQ(kept.Get(), boom);

    pool.DestroyObj(boom);
    ASSERT_EQ(pool.GetObj("Effects", "Boom"), boom);
    for (int i = 0; i < 5; i++)
        Frame::Run();
    EXPECT_THAT(fired, testing::ElementsAre("guest"));
    // A PoolRef holds for one use. `kept` is empty now although the same object is out again,
    // while a PoolUse made in the new use is current.
    EXPECT_FALSE(kept);
    EXPECT_TRUE(PoolUse(boom).IsCurrent());
}

}}
