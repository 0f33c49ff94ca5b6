#pragma once

#include "engine/view/renderers/LineRenderer.h"
#include "framework/core/interfaces/GameObjects.h"
#include "framework/shell/pool/PoolUse.h"
#include "game/battlefield/ground/RelationColors.h"

enum class Relation;

// Shows what a caster aims at: a line to a target, or an area marker at a point.
class AttackGuide : public Component
{
public:
    static const FieldTable& Fields();

    Ref<SceneObject> area1;
    Ref<SceneObject> area2;
    Vec3f areaOffset;
    Ref<LineRenderer> line;
    Color green = RelationColors::own;
    Color red = RelationColors::enemy;
    Color blue = RelationColors::ally;

    void Init(Qel::Cast& c) { self = &c; }
    void Set(const Qel::Skill& s);
    void Set(Relation r) { relation = r; }
    void Target(Qel::Life& t);
    // Does nothing for a skill without a ready time.
    void Position(Vec3f p);
    void Change(SceneObject& obj) const;
    void Clear();
    bool HasTarget() const { return bool(target); }
    // Whether the aim still holds.
    bool Check() const;

    void OnUpdate() override;

private:
    enum class Mode
    {
        None,
        Target,
        Position
    };

    Qel::PoolRef<Qel::Cast> self;
    Qel::PoolRef<Qel::Life> target;
    float readyTime = 0;
    int32_t range = 0;
    Mode mode = Mode::None;
    Vec3f position;
    Ref<SceneObject> area;
    Relation relation = {};
};
