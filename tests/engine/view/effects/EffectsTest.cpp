/*
 * Runs particle players, trails and debug lines through a few frames and checks what is left of
 * them or what they draw. Effects are components on objects of the scene: a test sets their
 * fields, lets RunFrames move time on, and then reads counts and points or collects the corners
 * drawn into a SceneView. The view has to be begun anew before each look, or corners of an earlier
 * one would be counted again.
 */
#include "engine/tree/SceneObject.h"
#include "engine/view/effects/DebugLines.h"
#include "engine/view/effects/ParticlePlayer.h"
#include "engine/view/effects/TrailRenderer.h"
#include "engine/view/scene/SceneView.h"
#include "tests/support/EntityScene.h"

class WorldEffectsTest : public EntityScene
{
protected:
    WorldEffectsTest() { lens.position = {0, 0, -30}; }

    // Averages the corners drawn, which is the particle's own place when there is just one. The
    // renderer must draw something, as the sum is divided by the number of corners.
    Vec3f MiddleOf(Renderer& renderer)
    {
        view.Begin(lens);
        renderer.Show(view);
        Vec3f sum;
        for (const LooseVertex& corner : view.LooseVertices())
            sum += corner.position;
        return sum / float(view.LooseVertices().size());
    }

    SceneObject& object = *SceneObject::New("effect");
    Lens lens;
    SceneView view;
};

TEST_F(WorldEffectsTest, ABurstPlaysWithThoseBelowItAndEndsByItself)
{
    ParticlePlayer& top = *object.Add<ParticlePlayer>();
    ParticlePlayer& below = *SceneObject::New("sparks", &object)->Add<ParticlePlayer>();
    // Only the upper player is told to play, so these particles show that Play reaches the objects
    // below.
    below.burst = 5;
    below.delay = 0.2f;
    top.Play();
    RunFrames(1);
    EXPECT_EQ(below.ParticleCount(), 0u);
    RunFrames(3);
    EXPECT_EQ(below.ParticleCount(), 5u);
    RunFrames(2);
    EXPECT_FALSE(below.IsPlaying());
}

TEST_F(WorldEffectsTest, AStoppedStreamRunsOutAndOneThatIsSwitchedOffIsGone)
{
    ParticlePlayer& stream = *object.Add<ParticlePlayer>();
    stream.loop = true;
    stream.rate = 16;
    stream.Play();
    RunFrames(40);
    // At 16 a second, 8 alive means that each lasts half a second. After Stop, two frames of 0.125
    // s take away 4.
    EXPECT_EQ(stream.ParticleCount(), 8u);
    stream.Stop();
    RunFrames(2);
    EXPECT_EQ(stream.ParticleCount(), 4u);
    object.SetActive(false);
    EXPECT_FALSE(stream.IsPlaying());
}

TEST_F(WorldEffectsTest, ParticlesFollowTheirObjectUnlessTheyAreLeftInTheWorld)
{
    ParticlePlayer *carried = object.Add<ParticlePlayer>(), *left = object.Add<ParticlePlayer>();
    left->worldSpace = true;
    for (ParticlePlayer* player : {carried, left})
    {
        player->burst = 1;
        player->speed = 4;
        player->shape = ParticleShape::Spark;
    }
    object.SetLocalScale({2, 2, 2});
    carried->Play();
    RunFrames(3);
    // Moved after the particles are out: the carried one shifts by 3, the one left in the world
    // stays at x 0.
    object.SetPosition({3, 0, 0});
    EXPECT_THAT(MiddleOf(*carried), IsAt(3, 2, 0));
    EXPECT_THAT(MiddleOf(*left), IsAt(0, 2, 0));
}

TEST_F(WorldEffectsTest, ATrailCoversTheRecentWay)
{
    TrailRenderer& trail = *object.Add<TrailRenderer>();
    for (int x = 1; x <= 10; x++)
    {
        object.SetPosition({float(x), 0, 0});
        RunFrames(1);
    }
    // The newest point comes first. Once the object rests, the older points catch up with it.
    EXPECT_THAT(trail.points, testing::ElementsAre(IsAt(10, 0, 0), IsAt(9, 0, 0), IsAt(8, 0, 0)));
    RunFrames(4);
    EXPECT_THAT(trail.points, testing::Each(IsAt(10, 0, 0)));
    object.SetActive(false);
    EXPECT_EQ(trail.PointCount(), 0u);
}

TEST_F(WorldEffectsTest, DebugLinesLastOneFrame)
{
    DebugLines::AddBox({}, {1, 1, 1});
    // A box has 12 edges with 4 corners each, so 48 corners are drawn, and none after the next
    // frame.
    for (const size_t edges : {12, 0})
    {
        view.Begin(lens);
        DebugLines::Show(view);
        EXPECT_EQ(view.LooseVertices().size(), edges * 4);
        RunFrames(1);
    }
}
