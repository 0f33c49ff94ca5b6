#pragma once

#include "engine/tree/SceneObject.h"
#include "engine/tree/entities/OwnedEntity.h"
#include "engine/view/ui/graphics/Image.h"

namespace Qel {

class RelationLine;
class RelationManager;

// A node of a RelationManager's graph.
class RelationItem : public Component
{
public:
    static const FieldTable& Fields();

    void OnStart() override { OnEnable(); }
    void OnEnable() override;
    void OnDisable() override;

    // The lines that end here; and all that touch it.
    void On();
    void Off();
    void StartUp();
    void Stop();

    // Gives it an entity below that of the canvas.
    void SetParent(Entity parent);
    void DestroyEntity() { entity.Reset(); }
    Entity GetEntity() const { return entity; }

    // It is read in pixels, and set in units of the canvas.
    Vec3f GetPosition() const { return Object().Position(); }
    void SetPosition(Vec3f local);
    void UpdateLine();
    void AddLine(RelationLine& line) { lineList.emplace_back(&line); }
    void RemoveLine(const RelationLine& line);
    // Destroys it with its lines.
    void Clear();

    bool lockFixed = false;
    bool open = false;
    std::vector<Ref<RelationLine>> lineList;

private:
    template <class Do>
    void EachLine(Do action);

    OwnedEntity entity;
};

// While it runs, an arrow travels from its start to its end again and again.
class RelationLine : public Component
{
public:
    static const FieldTable& Fields();

    void OnLateUpdate() override;

    void StartUp();
    void Stop();
    void Select(bool highlighted);
    // From its start to its end, or to a pixel.
    void UpdatePosition();
    void UpdatePosition(Vec3f to);
    // Takes it from its items and destroys it.
    void Clear();

    Color startUpColor;
    Color stopColor;
    Ref<Image> body;
    Ref<RelationManager> relation;
    Ref<RelationItem> start;
    Ref<RelationItem> end;
    Ref<SceneObject> arrow;

private:
    OwnedEntity entity; // while it runs
};

}
