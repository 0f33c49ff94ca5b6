/*
 * Emits particles for an object and ages them until they die. Play and Stop walk the object and
 * its active descendants and switch each player found there through SetEmitting, which also resets
 * the emission. A late update ages and removes old particles before Emit adds new ones, so that a
 * newborn keeps the age that Add gave it. Chance comes from Draw, whose state belongs to the one
 * player.
 */
#include "engine/view/effects/ParticlePlayer.h"

#include "engine/base/Clock.h"
#include "engine/tree/SceneObject.h"

#include <cmath>
#include <numbers>

namespace {

// Limits both the list and what Emit may owe. A particle that finds the list full is dropped, not
// postponed.
constexpr size_t mostParticles = 256;

// The first object is not asked whether it is active. An inactive child cuts off all that hangs
// below it.
template <class Call>
void EachPlayerFrom(SceneObject& object, const Call& call)
{
    for (const auto& component : object.Components())
        if (auto* player = dynamic_cast<ParticlePlayer*>(component.get()))
            call(*player);
    for (size_t i = 0; i < object.ChildCount(); i++)
        if (object.Child(i)->IsActive())
            EachPlayerFrom(*object.Child(i), call);
}

}

std::span<const EnumName> NamesOf(ParticleShape)
{
    static constexpr EnumName names[] = {{0, "Hexagon"}, {1, "Spark"}, {2, "Ring"}, {3, "Patch"}};
    return names;
}

const FieldTable& ParticlePlayer::Fields()
{
    using P = ParticlePlayer;
    static const FieldTable table =
        FieldTable::Of<P>("ParticlePlayer")
            .Base<Renderer>()
            .Add("playAtStart", &P::playAtStart, "Plays when it becomes active")
            .Add("loop", &P::loop, "Emits until it is stopped, with a burst after each duration")
            .Add("delay", &P::delay, "Seconds before the first particle")
            .Add("duration", &P::duration, "Seconds for which it emits at its rate")
            .Add("burst", &P::burst, "Particles that come at once at the start")
            .Add("rate", &P::rate, "Particles a second")
            .Add("lifetime", &P::lifetime, "Seconds that a particle lives")
            .Add("radius", &P::radius, "Of the flat disc on which particles start")
            .Add("direction", &P::direction, "In which particles fly")
            .Add("spread", &P::spread, "Degrees by which they may leave that direction; 180 for all round")
            .Add("speed", &P::speed, "Units a second")
            .Add("gravity", &P::gravity, "Pulls them down; below 0 it lifts them")
            .Add("variation", &P::variation, "0 to 1: by how much speed, size and lifetime may fall short")
            .Add("worldSpace", &P::worldSpace, "Particles stay behind when the object moves")
            .Add("shape", &P::shape, "Hexagon and Spark face the camera, Ring and Patch lie flat")
            .Add("startSize", &P::startSize, "From corner to corner, at birth")
            .Add("endSize", &P::endSize, "At the end of its life")
            .Add("stretch", &P::stretch, "How many times longer than wide a Spark is")
            .Add("startColor", &P::startColor, "At birth")
            .Add("endColor", &P::endColor, "At the end of its life");
    return table;
}

void ParticlePlayer::Play()
{
    EachPlayerFrom(Object(), [](ParticlePlayer& player) { player.SetEmitting(true); });
}

void ParticlePlayer::Stop()
{
    EachPlayerFrom(Object(), [](ParticlePlayer& player) { player.SetEmitting(false); });
}

// Starts afresh either way, so Play during an emission brings the delay and the burst again.
void ParticlePlayer::SetEmitting(bool on)
{
    isEmitting = on;
    hasBurst = false;
    // Below 0 while the delay runs: with a delay of 0.5 it starts at -0.5, and Emit does nothing
    // until it reaches 0.
    clock = -delay;
    owed = 0;
}

void ParticlePlayer::OnEnable()
{
    Renderer::OnEnable();
    // Moves the sequence on by the call order, so that players with different orders do not throw
    // the same particles.
    noise += uint32_t(CallOrder()) * 7919;
    // Starts this player alone; those below go by their own playAtStart.
    if (playAtStart)
        SetEmitting(true);
}

void ParticlePlayer::OnDisable()
{
    SetEmitting(false);
    particles.clear();
    Renderer::OnDisable();
}

void ParticlePlayer::OnLateUpdate()
{
    const float seconds = Clock::FrameTime();
    for (Particle& particle : particles)
        particle.age += seconds;
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    if (isEmitting)
        Emit(seconds);
}

void ParticlePlayer::Emit(float seconds)
{
    clock += seconds;
    if (clock < 0)
        return;
    if (!std::exchange(hasBurst, true))
        for (int32_t i = 0; i < burst && particles.size() < mostParticles; i++)
            Add(0);

    // The part of this frame that lies after the end. With duration 1, clock 1.05 and a frame of
    // 0.1, only 0.05 seconds count at the rate.
    const float beyond = loop ? 0 : std::max(clock - duration, 0.0f);
    // At rate 25 a frame of 0.1 owes 2.5: two particles come with ages 0.06 and 0.02, and 0.5 is
    // carried over. At rate 0 it stays below 1, so the division by the rate is not reached.
    owed = std::min(owed + rate * std::max(seconds - beyond, 0.0f), float(mostParticles));
    // Each is as old as if it had come on time, so a slow frame leaves no clumps.
    for (; owed >= 1; owed--)
        if (particles.size() < mostParticles)
            Add((owed - 1) / rate);

    // With duration 0 the emission ends in the same call that gave the burst.
    if (!loop)
        isEmitting = clock < duration;
    else if (duration > 0 && clock >= duration)
    {
        // Keeps the overshoot, so rounds do not drift: 1.05 becomes 0.05 for a duration of 1. The
        // next burst comes with the next call. Duration 0 is kept out because fmod would give NaN;
        // such a loop bursts once.
        clock = std::fmod(clock, duration);
        hasBurst = false;
    }
}

void ParticlePlayer::Add(float age)
{
    const auto onCircle = [this](float length) {
        const float angle = Draw() * 2 * std::numbers::pi_v<float>;
        return Vec3f{std::cos(angle), 0, std::sin(angle)} * length;
    };
    // With variation 0.25 this lies between 0.75 and 1. Speed, size and lifetime draw separately.
    const auto share = [this] { return 1 - variation * Draw(); };

    // Even steps in height cover the cap of a sphere evenly. A spread of 60 gives a rise from 0.5
    // to 1, and 0.5 leaves 0.866 sideways. The max below keeps rounding from putting a negative
    // number under the root.
    const float rise = Lerp(1, std::cos(spread * degreesToRadians), Draw());
    const Vec3f heading = onCircle(std::sqrt(std::max(1 - rise * rise, 0.0f))) + Vec3f{0, rise, 0};
    // The root spreads the starts evenly over the disc; without it they would crowd in the middle.
    Particle particle = {onCircle(radius * std::sqrt(Draw())),
                         FromTo({0, 1, 0}, direction) * heading * (speed * share()), share(),
                         lifetime * share(), age};
    // Fixes place, flight and size in the world at birth, since Show applies no object transform
    // to such particles.
    if (worldSpace)
    {
        particle.origin = TransformPoint(Object().LocalToWorld(), particle.origin);
        particle.velocity = TransformDirection(Object().LocalToWorld(), particle.velocity);
        particle.size *= Object().Scale().x;
    }
    particles.push_back(particle);
}

// 0 to 1. It does not use the shared generator: what is only shown must not change how a match goes.
float ParticlePlayer::Draw()
{
    noise = noise * 747796405 + 2891336453;
    // Scrambles the state for output only; its top four bits choose a shift from 4 to 19.
    const uint32_t mixed = (noise >> ((noise >> 28) + 4) ^ noise) * 277803737;
    // A float holds 24 bits exactly, so the result can be 0 but stays below 1.
    return float((mixed >> 22 ^ mixed) >> 8) / float(1 << 24);
}
