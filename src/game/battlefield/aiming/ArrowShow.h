#pragma once

#include "engine/tree/entities/OwnedEntity.h"
#include "engine/view/renderers/LineRenderer.h"
#include "engine/view/renderers/SpriteRenderer.h"
#include "game/battlefield/ground/RelationColors.h"

enum class Identity;
enum class Relation;

// An aiming arrow between two points: a standing arc, or a throw whose trail grows behind its head.
class ArrowShow : public Component
{
public:
    static const FieldTable& Fields();

    float speed = 5;
    float totalTimeMax = 1;
    Vec3f start;
    Vec3f end;
    Color red = RelationColors::enemy;
    Color green = RelationColors::own;
    Color blue = RelationColors::ally;
    float arg = 2;
    float offset = 0;
    float max = 0.2f;
    float min = 0.05f;
    float gravity = -9.8f;
    Ref<LineRenderer> lineRenderer;
    Ref<SpriteRenderer> spriteRenderer;
    Ref<SceneObject> arrow;

    void Init();
    // Pulls both ends inwards by the offset.
    void Set(Vec3f s, Vec3f e);
    // Draws the standing arc.
    void Create() const;
    // Starts a throw. One without speed or length is a straight line, and over at once.
    void Make();
    void End();
    bool IsFlying() const { return ing; }

    // The player's own relation keeps the tint.
    void SetRelation(Relation r) const;
    void SetIdentity(Identity i) const;
    void ChangeColor(Color color) const;
    // The control point of the arc, on the ground.
    Vec3f GetThreePoint(Vec3f a, Vec3f b) const;
    Vec2f GetThreePoint(Vec2f a, Vec2f b) const;

    void OnUpdate() override;

private:
    void Draw(std::vector<Vec3f> points) const;

    OwnedEntity entity;
    float totalTime = 0;
    float time = 0;
    bool ing = false;
};
