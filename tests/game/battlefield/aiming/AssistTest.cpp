#include "game/battlefield/aiming/Assist.h"
#include "game/objects/entities/CastColliderSystem.h"
#include "tests/game/battlefield/ElementsTest.h"
#include "tests/support/TestControl.h"

namespace {

class NotingAssist : public Assist
{
public:
    // The list is copied, since a span does not own its entities.
    void Find(std::span<const Entity> list) override { found.emplace_back(list.begin(), list.end()); }

    std::vector<std::vector<Entity>> found;
};

using AssistTest = ElementsTest;

}

TEST_F(AssistTest, FindsWhatIsAboveItsControlOnce)
{
    EntitySystems::Add<CastColliderSystem>();
    TestControl& control = TestControl::Make();
    const Entity above = TestControl::Make({0, 3, 0}).GetEntity();
    const Entity beside = TestControl::Make({3, 3, 0}).GetEntity();
    auto& assist = *control.Object().Add<NotingAssist>();
    assist.Init(control);
    Run(2);
    assist.StartPut("wall");
    Run(5);
    // Five frames have passed, yet there must be a single search.
    ASSERT_EQ(assist.found.size(), 1u);
    EXPECT_EQ(std::ranges::count(assist.found[0], above), 1);
    EXPECT_EQ(std::ranges::count(assist.found[0], beside), 0);
}
