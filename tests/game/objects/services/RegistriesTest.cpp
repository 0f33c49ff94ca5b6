/*
 * Checks how slots are handed out to elements and logics and freed again. The tests place objects
 * through the service singletons, recover them, and let frames run, since a recovery empties its
 * slot only when a later frame runs. Freed slots are taken again in the order in which they were
 * freed, and the objects themselves are pooled and reused. The fixture supplies the component
 * classes and the few templates that the tests name.
 */
#include "engine/tree/Endings.h"
#include "game/objects/bases/BaseElement.h"
#include "game/objects/services/CoverService.h"
#include "game/objects/services/ElementService.h"
#include "game/objects/services/LogicService.h"
#include "tests/game/objects/ObjectScene.h"

#include <random>
#include <set>

namespace Qel { namespace {

class RegistriesTest : public ObjectScene
{
protected:
    RegistriesTest()
    {
        Classes::AddComponent<BaseElement>();
        Classes::AddComponent<BaseLogic>();
    }
    static BaseElement& Place(Quat rotation = {})
    {
        return *ElementService::single()->MakeElement<BaseElement>("Unit", "Tank", {1, 0, 2}, rotation);
    }

    // The hollow template exists but holds no component, which sets it apart from a name that has
    // no template.
    const TestAssets assets{{TemplateOf("elements/unit/tank", "BaseElement"),
                             TemplateOf("logics/timer", "BaseLogic"),
                             {"elements/hollow", AssetKind::Template, "{}"},
                             {"skins/plain", AssetKind::Template, "{}"},
                             {"covers/grass", AssetKind::Template, "{}"}}};
};

TEST_F(RegistriesTest, RandomPlacingAndRecoveringAgreesWithAModel)
{
    // The fixed seed repeats the same 2000 steps on every run, so a failure can be replayed.
    std::mt19937 random(1);
    std::vector<BaseElement*> slots;
    // The model: slots holds null where a slot is free, freed lists free slots oldest first, and
    // leaving lists those recovered since the last frame.
    std::deque<int32_t> freed;
    std::vector<int32_t> leaving;
    for (int step = 0; step < 2000; step++)
    {
        // Of the eight values, 0 to 2 place an element, 7 runs a frame, and 3 to 6 try a recovery.
        const auto choice = random() % 8;
        if (choice < 3)
        {
            BaseElement& element = Place();
            ASSERT_EQ(std::ranges::count(slots, &element), 0) << "it has two owners";
            // With nothing freed, the next index is the end of the list, so it is queued first and
            // both cases then read the front.
            if (freed.empty())
            {
                freed.push_back(int32_t(slots.size()));
                slots.emplace_back();
            }
            ASSERT_EQ(element.GetIndex(), freed.front());
            slots[freed.front()] = &element;
            freed.pop_front();
        }
        else if (choice == 7)
        {
            Frame::Run();
            for (const int32_t slot : std::exchange(leaving, {}))
            {
                // Also in the pool, a recovery does nothing.
                std::exchange(slots[slot], nullptr)->Recovery();
                freed.push_back(slot);
            }
        }
        else if (BaseElement* element = slots.empty() ? nullptr : slots[random() % slots.size()])
        {
            // Asked before the recovery and only noted once. A slot listed twice would make the
            // frame branch call through the null left by its first visit.
            if (element->IsExist())
                leaving.push_back(element->GetIndex());
            element->Recovery();
        }
        // Compared after each step, so an element that was recovered must still be found in its
        // slot until the frame runs.
        for (size_t i = 0; i < slots.size(); i++)
            ASSERT_EQ(ElementService::single()->At(int32_t(i)), slots[i]);
    }
    // Elements that are still leaving count here too, as their slots are not yet freed.
    EXPECT_EQ(World().Query<LocalTransform>().Count(), slots.size() - freed.size());
}

TEST_F(RegistriesTest, AnElementKeepsItsSlotAndEntityThroughItsDelay)
{
    BaseElement& element = Place(FromEuler({0, 90, 0}));
    const Entity entity = element.GetEntity();
    EXPECT_THAT(FacingOf(entity), IsAt(1, 0, 0));
    element.SetSkin("Plain");
    // Keeps hold of the skin, so that it can still be asked after the element has let go of it.
    const Ref<SceneObject> skin = element.skin;
    element.SetSkin("Plain");
    EXPECT_EQ(element.skin, skin);
    element.ClearSkin();
    EXPECT_FALSE(skin->IsActive());

    element.delayDestroy = true;
    element.destroyTime = 1.5f;
    element.Recovery();
    // At 1.4 of 1.5 seconds the element no longer exists for the game but keeps its slot; at 1.6
    // the slot and the entity are gone.
    RunSeconds(1.4f);
    EXPECT_FALSE(element.IsExist());
    EXPECT_EQ(ElementService::single()->At(0), &element);
    RunSeconds(0.2f);
    EXPECT_EQ(ElementService::single()->At(0), nullptr);
    EXPECT_FALSE(World().Exists(entity));
    EXPECT_FALSE(element.delayDestroy);
}

TEST_F(RegistriesTest, AMissingOrUnfitTemplateTakesNoSlot)
{
    for (const char* name : {"Nothing", "Hollow"})
        EXPECT_EQ(ElementService::single()->MakeElement<BaseElement>(name, {}, {}), nullptr);
    // Index 0 shows that neither failed attempt used up a slot.
    EXPECT_EQ(Place().GetIndex(), 0);
}

TEST_F(RegistriesTest, OnlyTheHolderOfASlotFreesIt)
{
    const auto make = [] { return LogicService::single()->MakeLogic<BaseLogic>("Timer"); };
    BaseLogic* old = make();
    Endings::EndScene();
    BaseLogic* first = make();
    BaseLogic* temporary = LogicService::single()->MakeLogicTmp<BaseLogic>("Timer");
    temporary->Recovery();
    temporary->Destroy();
    // The logic from the ended scene is destroyed late, when slot 0 already belongs to first, and
    // must leave that slot alone.
    old->Object().DestroyNow();
    EXPECT_EQ(LogicService::single()->At(0), first);

    EXPECT_EQ(make(), temporary);
    // The temporary one was both recovered and destroyed. Pooled twice, it would be handed out
    // here again; instead a new logic follows slots 0 and 1.
    const BaseLogic* fresh = make();
    EXPECT_NE(fresh, temporary) << "it was pooled once";
    EXPECT_EQ(fresh->GetIndex(), 2);
}

TEST_F(RegistriesTest, ACoverIsTurnedAndScaled)
{
    const SceneObject* cover = CoverService::single()->MakeCover("grass", {1, 0, 1}, 90, 3);
    EXPECT_EQ(cover->Name(), "Covers-Grass");
    // The point (0, 0, 1) is scaled by 3 to (0, 0, 3), turned by 90 degrees to (3, 0, 0), and
    // moved by (1, 0, 1) to (4, 0, 1).
    EXPECT_THAT(TransformPoint(cover->LocalToWorld(), {0, 0, 1}), IsAt(4, 0, 1));
}

}}
