#pragma once

#include "engine/base/maths/Color.h"
#include "engine/base/text/EnumNames.h"
#include "engine/view/renderers/Renderer.h"

enum class ParticleShape
{
    Hexagon, // faces the camera
    Spark,   // a diamond that faces the camera, drawn out along its flight
    Ring,    // the outline of a hexagon, lying flat
    Patch    // a hexagon, lying flat
};
std::span<const EnumName> NamesOf(ParticleShape);

// Emits flat shapes of one colour that fly, shrink and fade. They follow the object's place and scale. Play
// and Stop also reach the players on the objects below, so several make one effect.
class ParticlePlayer : public Renderer
{
public:
    static const FieldTable& Fields();

    bool playAtStart = false;
    bool loop = false;
    float delay = 0;
    float duration = 0;
    int32_t burst = 0;
    float rate = 0;

    float lifetime = 0.5f;
    float radius = 0;
    Vec3f direction = {0, 1, 0};
    float spread = 0;
    float speed = 0;
    float gravity = 0;
    float variation = 0;
    bool worldSpace = false;

    ParticleShape shape = ParticleShape::Hexagon;
    float startSize = 0.1f;
    float endSize = 0.1f;
    float stretch = 1;
    Color startColor;
    Color endColor = {1, 1, 1, 0};

    // Emits from the beginning. What is in the air stays.
    void Play();
    // Ends the emission. What is in the air lives on, unless the object is switched off.
    void Stop();
    // While it emits, or something of it is in the air.
    bool IsPlaying() const { return isEmitting || !particles.empty(); }
    size_t ParticleCount() const { return particles.size(); }

    void Show(SceneView& view) override;

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    // Where it is now follows from its age.
    struct Particle
    {
        Vec3f origin;
        Vec3f velocity;
        float size; // a factor
        float lifetime;
        float age;
    };

    void SetEmitting(bool on);
    void Emit(float seconds);
    void Add(float age);
    float Draw();

    std::vector<Particle> particles;
    bool isEmitting = false;
    bool hasBurst = false;
    float clock = 0; // seconds since the emission began
    float owed = 0;  // the part of a particle that the rate has left over
    uint32_t noise = 0;
};
