#pragma once

#include "game/battlefield/bars/Bar.h"

class Camera;

namespace Velkarn::Elements {
class UnitElement;
}

// Health from 0 to 1, in the colour of a relation. At 0 nothing of it shows.
class HealthBar : public Bar
{
public:
    static const FieldTable& Fields();

    Color self = FromHex(0x4FE3A1);
    Color partner = FromHex(0x7AB4FF);
    Color enemy = FromHex(0xFF7A6B);
    Ref<Image> health;
    Ref<Image> bg;
    Color bgColor = FromHex(0x0F0C1E);

    void SetHealth(float h);
    void Set(Identity i, Group g, Relation r) const;

private:
    bool zero = false;
};

// A health bar over each member of a squad. Bars are made on demand and reused.
class HealthsBar : public Bar
{
public:
    static const FieldTable& Fields();

    Ref<SceneObject> item;
    std::vector<Ref<HealthBar>> list;

    // Also hides the bars of a larger squad before it.
    void InitHealths(std::span<const int32_t> hs);
    // In percent.
    void SetHealths(std::span<const int32_t> hs);
    void Set(Identity i, Group g, Relation r) const;
    void Refresh(const Velkarn::Elements::UnitElement& element, const Camera& camera) const;
};
