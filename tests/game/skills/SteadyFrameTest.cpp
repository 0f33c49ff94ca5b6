/*
 * Checks that frames with a thousand walkers and two hundred shots in flight make no heap
 * allocation once the scene has settled. The global operator new, or the sanitizer's hook in
 * builds that have one, raises a counter that the test compares before and after 32 frames. The
 * test then shows that walkers and shots were really active, since an idle scene would pass too.
 */
#include "engine/tree/ObjectTree.h"
#include "game/objects/bases/BaseElement.h"
#include "game/objects/entities/TrailData.h"
#include "game/objects/parts/GridPathPart.h"
#include "tests/game/skills/SkillScene.h"

namespace {

// Kept per thread, so only allocations made on the test's own thread count.
thread_local size_t allocations = 0;

}

// The sanitizers keep their own allocator, and report what it does.
#if __has_feature(address_sanitizer) || __has_feature(thread_sanitizer)
extern "C" void __sanitizer_malloc_hook(const volatile void*, size_t)
{
    allocations++;
}
#else
// Replaces the global operator for the whole test program. The default array form calls this one,
// so arrays are counted too.
void* operator new(size_t size)
{
    allocations++;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept
{
    std::free(memory);
}

// The sized form is replaced as well, so memory from malloc goes back through free whichever form
// is called.
void operator delete(void* memory, size_t) noexcept
{
    std::free(memory);
}
#endif

namespace Qel {

namespace {

class Walker : public BaseElement, public Move
{
public:
    float GetMoveSpeed() const override { return 1; }
    float GetRotateSpeed() const override { return 5; }
    void OnMoveStart() override {}
    void OnMoveStop() override {}
    float GetKeepRadius() const override { return 0; }

    void OnUpdate() override
    {
        path->Step();
        Object().SetPlace(GetPosition(), GetRotation());
    }

    GridPathPart* path = nullptr;
};

}

using SteadyFrameTest = SkillScene;

TEST_F(SteadyFrameTest, WalkingElementsAndFlyingShotsAllocateNothing)
{
    std::vector<Vec2i> cells;
    for (int32_t x = 0; x < 40; x++)
        cells.push_back({x, 0});
    std::vector<Walker*> walkers;
    for (int32_t i = 0; i < 1000; i++)
    {
        Walker& walker = *walkers.emplace_back(SceneObject::New("walker")->Add<Walker>());
        walker.Init(i);
        walker.path = walker.Object().Add<GridPathPart>();
        walker.path->Init(walker);
        walker.path->MoveHexPosition(cells, 0, std::array{cells.back()}, 0);
    }
    Squad& caster = MakeSquad({}, 2);
    Squad& target = MakeSquad({100, 0, 0}, 2);
    const auto single = SkillFor("ShootEngine", "Bullet"), volley = SkillFor("AutoEngine", "Missile");
    volley->number = 2;
    for (int i = 0; i < 150; i++)
        Fire(caster, i < 100 ? single : volley, target);
    // Lets pools and buffers grow to their working size before counting starts.
    RunFrames(16);
    // Proves that the counter is connected; otherwise a difference of zero would mean nothing.
    ASSERT_GT(allocations, 0u);

    const Vec3f start = walkers.back()->GetPosition();
    const size_t before = allocations;
    RunFrames(32);
    EXPECT_EQ(allocations - before, 0u);
    EXPECT_GT(Distance(start, walkers.back()->GetPosition()), 3);
    // 100 single shots and 50 volleys of 2 make 200 trails, so no shot has ended during the count.
    EXPECT_EQ(World().Query<CastTargetTrailData>().Count() + World().Query<CastAutoTrailData>().Count(),
              200u);
}

}
