/*
 * Rays are sent at box colliders to check that the distance follows the object's place, turn and
 * scale, and that the nearest active collider wins. A miss gives an empty result or a null
 * pointer.
 */
#include "engine/world/Collider.h"
#include "engine/tree/SceneObject.h"
#include "tests/engine/tree/Recorder.h"

using ColliderTest = TreeTest;

TEST_F(ColliderTest, MovesTurnsAndGrowsWithItsObject)
{
    SceneObject* object = SceneObject::New("tower");
    auto* collider = object->Add<Collider>();
    collider->size = {2, 4, 2};
    collider->centre = {0, 2, 0};
    object->SetPosition({10, 0, 0});

    const Ray ahead = {{10, 3, -10}, {0, 0, 1}};
    // The box spans -1 to 1 along z, so a ray from -10 meets it after 9. Turned by 45 degrees, its
    // edge comes forward to the root of 2.
    EXPECT_FLOAT_EQ(collider->Meet(ahead).value_or(-1), 9);
    object->SetRotation(FromEuler({0, 45, 0}));
    EXPECT_NEAR(collider->Meet(ahead).value_or(-1), 10 - std::sqrt(2.0f), 1e-4f);
    object->SetLocalScale({1, 0.5f, 1});
    // Scaling also lowers the centre, so the box now reaches from 0 to 2 and the ray at 3 misses.
    EXPECT_FALSE(collider->Meet(ahead)) << "it passes above";

    for (const Ray& missing :
         {Ray{{10, 1, -10}, {0, 0, -1}}, Ray{{10, 1, 0}, {0, 0, 1}}, Ray{{0, 1, -10}, {0, 0, 1}}})
        EXPECT_FALSE(collider->Meet(missing));
}

TEST_F(ColliderTest, TheNearestActiveOneIsMet)
{
    Collider* colliders[3];
    for (int i = 0; i < 3; i++)
    {
        SceneObject* object = SceneObject::New("box");
        // They stand at 9, 6 and 3, so the nearest is the last one added and the order of adding
        // can't give the right answer by chance.
        object->SetPosition({0, 0, float(9 - 3 * i)});
        colliders[i] = object->Add<Collider>();
    }
    const Ray ray = {{0, 0, -5}, {0, 0, 1}};
    EXPECT_EQ(Collider::Nearest(ray), colliders[2]);
    colliders[2]->Object().SetActive(false);
    EXPECT_EQ(Collider::Nearest(ray), colliders[1]);
    EXPECT_EQ(Collider::Nearest({{0, 5, -5}, {0, 0, 1}}), nullptr);
}
