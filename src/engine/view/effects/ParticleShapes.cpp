/*
 * Turns a player's live particles into coloured quads for one view. Show works out place, size and
 * colour from each particle's age, skips what has died or is out of sight, and builds a figure of
 * a middle and two half axes. The figure writes its corners into a list of quads, four to a quad,
 * which is handed over in one go at the end.
 */
#include "engine/base/maths/ColorBlend.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/effects/ParticlePlayer.h"
#include "engine/view/scene/SceneView.h"

namespace {

// One particle as it is drawn: a middle and two half axes.
struct ParticleFigure
{
    Vec3f centre;
    Vec3f across;
    Vec3f along;
    uint32_t color;

    // Takes a point from -1 to 1 on both axes; texture coordinates run from 0 to 1 over the same
    // square, so (-1, 0) reads at (0, 0.5).
    LooseVertex At(Vec2f point) const
    {
        return {centre + across * point.x + along * point.y, Vec2f{0.5f, 0.5f} + point / 2, color};
    }

    // A Spark is one quad and a Ring six, one to a side. The filled hexagon is cut from corner 0
    // to corner 3 into two quads.
    void AddTo(std::vector<LooseVertex>& quads, ParticleShape shape) const
    {
        static constexpr Vec2f hexagon[] = {{1, 0},  {0.5f, 0.866f},   {-0.5f, 0.866f},
                                            {-1, 0}, {-0.5f, -0.866f}, {0.5f, -0.866f}};
        constexpr float ringInside = 0.9f;
        if (shape == ParticleShape::Spark)
            quads.insert(quads.end(), {At({1, 0}), At({0, 1}), At({-1, 0}), At({0, -1})});
        else if (shape == ParticleShape::Ring)
            for (size_t i = 0; i < 6; i++)
            {
                const Vec2f a = hexagon[i], b = hexagon[(i + 1) % 6];
                quads.insert(quads.end(), {At(a), At(b), At(b * ringInside), At(a * ringInside)});
            }
        else
            for (const size_t corner : {0, 1, 2, 3, 3, 4, 5, 0})
                quads.push_back(At(hexagon[corner]));
    }
};

}

void ParticlePlayer::Show(SceneView& view)
{
    if (particles.empty())
        return;
    // World-space particles took on the object's transform when they were born; applying it again
    // would move and scale them twice.
    const Mat4 place = worldSpace ? Mat4() : Object().LocalToWorld();
    const float scale = Length(TransformDirection(place, {1, 0, 0}));
    const bool liesFlat = shape == ParticleShape::Ring || shape == ParticleShape::Patch;
    // Only the turn about the vertical is kept, so flat shapes stay level when the object tilts.
    const Quat yaw = liesFlat ? FromEuler({0, ToEuler(Object().Rotation()).y, 0}) : Quat();
    const Vec3f ahead = view.lens.rotation * Vec3f{0, 0, 1};
    const Vec3f right = liesFlat ? yaw * Vec3f{1, 0, 0} : view.lens.rotation * Vec3f{1, 0, 0};
    const Vec3f up = liesFlat ? yaw * Vec3f{0, 0, 1} : view.lens.rotation * Vec3f{0, 1, 0};

    // Shared by all players, so it has to be emptied before use.
    static std::vector<LooseVertex> quads; // keeps its memory
    quads.clear();
    for (const Particle& particle : particles)
    {
        const float t = particle.age / particle.lifetime;
        // Halved because sizes go from corner to corner while the figure takes half axes.
        const float half = Lerp(startSize, endSize, t) * particle.size * scale / 2;
        const float length = shape == ParticleShape::Spark ? half * stretch : half;
        // The speed gained by falling. Times half the age it is the drop: gravity 10 at age 0.5
        // and scale 1 gives speed 5 and a drop of 1.25. It is added after the transform, so down
        // is the world's down however the object is turned.
        const Vec3f fall = {0, -gravity * scale * particle.age, 0};
        const Vec3f centre = TransformPoint(place, particle.origin + particle.velocity * particle.age) +
                             fall * (particle.age / 2);
        // A particle can be born older than its lifetime in a slow frame. Written this way round,
        // the test also drops the NaN of a lifetime of 0.
        if (!(t < 1) || !view.Sees(centre, std::max(half, length)))
            continue;

        // The colour holds for a while and changes late, so that a short life is still seen.
        const Color color = Lerp(startColor, endColor, t * t);
        ParticleFigure figure = {centre, right * half, up * length, PackColor(color)};
        if (shape == ParticleShape::Spark)
        {
            // Square to both the view and the present flight, fall included, so the Spark's long
            // axis follows its path as seen on the screen. When this comes out as zero, the axes
            // of the camera stay.
            const Vec3f across =
                Normalised(Cross(ahead, TransformDirection(place, particle.velocity) + fall));
            if (!Same(across, {}))
                figure = {centre, across * half, Cross(across, ahead) * length, figure.color};
        }
        figure.AddTo(quads, shape);
    }
    AddSeeThrough(view, quads);
}
