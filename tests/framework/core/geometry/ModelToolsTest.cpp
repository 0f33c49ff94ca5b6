/*
 * Builds small scenes and checks how ModelTools makes meshes, finds renderers, moves and turns
 * objects, and changes materials, listeners and colours. Objects come from Create and are ended by
 * DestroyNow within the same test, so that nothing is carried into the next one. The turning test
 * also sets the step of Clock, which is shared state and is put to 0 at its end.
 */
#include "framework/core/geometry/ModelTools.h"

#include "engine/base/Clock.h"

#include <gmock/gmock.h>

namespace {

using namespace Qel;
using testing::ElementsAre;

TEST(ModelTools, FacesOfABoxLookOutwards)
{
    const std::unique_ptr<Mesh> box = ModelTools::CreateMesh(2, 4, 6);
    // Four corners for each of six faces, not eight shared ones; two triangles a face make 36
    // indices.
    ASSERT_EQ(box->vertices.size(), 24);
    ASSERT_EQ(box->indices.size(), 36);
    for (size_t i = 0; i < 36; i += 3)
    {
        const Vec3f a = box->vertices[box->indices[i]];
        const Vec3f b = box->vertices[box->indices[i + 1]];
        const Vec3f c = box->vertices[box->indices[i + 2]];
        // The box lies round the origin, so the sum of the corners points outwards and the normal
        // from the winding must agree. This would not hold for a mesh placed elsewhere.
        EXPECT_GT(Dot(Cross(b - a, c - a), a + b + c), 0) << "triangle " << i / 3;
    }
    // The arguments are x, z, y: the third one is the height.
    EXPECT_TRUE(Identical(box->Box().Size(), {2, 6, 4}));
    EXPECT_TRUE(Identical(ModelTools::gridMesh()->Box().Size(), {1, 0, 1}));
}

TEST(ModelTools, RenderersOfActiveBranches)
{
    SceneObject* root = ModelTools::Create("root");
    SceneObject* shown = SceneObject::New("shown", root);
    SceneObject* leaf = SceneObject::New("leaf", shown);
    SceneObject* hidden = SceneObject::New("hidden", root);
    hidden->SetActive(false);
    auto* own = root->Add<MeshRenderer>();
    auto* below = leaf->Add<MeshRenderer>();
    auto* skin = shown->Add<SkinnedMeshRenderer>();
    // Active itself, but below an inactive object, so it must not be found.
    SceneObject::New("lost", hidden)->Add<MeshRenderer>();
    EXPECT_THAT(ModelTools::GetRenderers(*root), ElementsAre(own, below));
    EXPECT_THAT(ModelTools::GetSkinRenderers(*root), ElementsAre(skin));
    root->DestroyNow();
}

TEST(ModelTools, CopiesAPlaceBelowAnotherParent)
{
    SceneObject* from = ModelTools::Create("from");
    SceneObject* to = SceneObject::New("to", SceneObject::New("parent", from));
    from->SetPlace({1, 2, 3}, FromEuler({0, 90, 0}));
    // The target hangs below the source, so copying the world place would leave a different local
    // position. Equal local values show that local ones were written.
    ModelTools::CopyTrasform(*to, *from);
    EXPECT_TRUE(Identical(to->LocalPosition(), {1, 2, 3}));
    ModelTools::InitTrasform(*to);
    EXPECT_TRUE(Identical(to->LocalPosition(), {}));
    EXPECT_EQ(to->LocalRotation().y, 0);
    from->DestroyNow();
}

TEST(ModelTools, TurnsTowardsAYaw)
{
    Clock::SetStep(0.1);
    Clock::BeginFrame();
    Clock::BeginFrame();
    SceneObject* object = ModelTools::Create("turret");
    const auto yaw = [&] { return ToEuler(object->Rotation()).y; };
    ModelTools::RotateAngle(*object, 350, 50);
    // A tenth of a second at 50 degrees a second is 5 degrees, taken the short way down from 0 to
    // 355.
    EXPECT_NEAR(yaw(), 355, 0.01f);
    ModelTools::RotateAngle(*object, 350, 500);
    // A step of 50 would overshoot the remaining 5 degrees; it stops at the target.
    EXPECT_NEAR(yaw(), 350, 0.01f);
    object->SetRotation(FromEuler({0.05f, 350, 0}));
    ModelTools::RotateAngle(*object, 350, 0);
    // With the yaw already reached, the exact rotation is set even at speed 0, which clears the
    // leftover tilt.
    EXPECT_EQ(object->Rotation().x, 0);

    object->SetRotation(FromEuler({20, 10, 5}));
    ModelTools::RotateAngle(*object, 90);
    // Without a speed the yaw is set at once, and the other two angles are kept.
    EXPECT_TRUE(Distance(ToEuler(object->Rotation()), {20, 90, 5}) < 0.01f);
    object->DestroyNow();
    Clock::SetStep(0);
}

TEST(ModelTools, ChangesOneObjectsMaterial)
{
    Material shared;
    SceneObject* object = ModelTools::Create("house");
    ModelTools::ChangeColor(*object, {}); // nothing to paint yet
    object->Add<MeshRenderer>();
    ModelTools::ChangeMaterial(*object, &shared);
    ModelTools::ChangeAlpha(*object, 0.5f);
    ModelTools::ChangeColor(*object, {0.1f, 0.2f, 0.3f, 1});
    // The alpha of 1 passed to ChangeColor is ignored and the earlier 0.5 stays. The object paints
    // its own copy, so the shared material keeps its colour.
    EXPECT_EQ(ModelTools::GetMaterial(*object)->GetColor(), (Color{0.1f, 0.2f, 0.3f, 0.5f}));
    EXPECT_EQ(shared.GetColor(), Color());

    ModelTools::ChangeRenderMode(*object, BlendMode::Fade);
    ModelTools::ChangeRenderMode(*object, BlendMode(7));
    // The unknown mode changed nothing: these are still the values of Fade.
    EXPECT_EQ(ModelTools::GetMaterial(*object)->GetInt("_SrcBlend"), 5);
    EXPECT_EQ(ModelTools::GetMaterial(*object)->RenderQueue(), 3000);
    object->DestroyNow();
}

TEST(ModelTools, ListenersAddUp)
{
    SceneObject* object = ModelTools::Create("button");
    int presses = 0;
    for (int i = 0; i < 2; i++)
        ModelTools::AddTriggersListener(*object, TriggerKind::Press, [&](const PointerEvent&) { presses++; });
    // The second call reuses the component of the first, and both handlers run on one press.
    ASSERT_EQ(object->FindAll<EventTriggers>().size(), 1);
    object->Find<EventTriggers>()->OnPress({});
    EXPECT_EQ(presses, 2);
    object->DestroyNow();
}

TEST(ModelTools, Hues)
{
    const struct
    {
        // Hue is in degrees, the rest from 0 to 1. For (0.5, 0.25, 0.375) the spread is 0.25, so
        // saturation is 0.25 / 0.5 and hue is 60 * (0.25 - 0.375) / 0.25 = -30, wrapped to 330.
        // Greys have no hue and give 0.
        Vec3f rgb, hsv;
    } cases[] = {
        {{1, 0, 0}, {0, 1, 1}},
        {{1, 1, 0}, {60, 1, 1}},
        {{0, 1, 0}, {120, 1, 1}},
        {{0, 1, 1}, {180, 1, 1}},
        {{0, 0, 1}, {240, 1, 1}},
        {{1, 0, 1}, {300, 1, 1}},
        {{0, 0, 0}, {0, 0, 0}},
        {{0.5f, 0.5f, 0.5f}, {0, 0, 0.5f}},
        {{0.5f, 0.25f, 0.375f}, {330, 0.5f, 0.5f}},
    };
    for (const auto& [rgb, hsv] : cases)
    {
        EXPECT_TRUE(Distance(ModelTools::RGBToHSV(rgb), hsv) < 1e-4f) << hsv.x;
        EXPECT_TRUE(Distance(ModelTools::HSVToRGB(hsv), rgb) < 1e-5f) << hsv.x;
    }
}

}
