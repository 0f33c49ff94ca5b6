#pragma once

#include "engine/tree/templates/Template.h"
#include "game/terrain/areas/AreaItem.h"

#include <unordered_map>
#include <unordered_set>

namespace Qel {

// A free-form area in the map editor: a ring of points on cells, and a centre. The export does not read it.
class BuildArea : public Component
{
public:
    // A point: its cell and its marker.
    struct AreaEdge
    {
        static const FieldTable& Fields();

        Vec2i p;
        Ref<SceneObject> o;
    };

    static const FieldTable& Fields();

    Ref<SceneObject> body;
    Ref<Template> edgePre;
    Ref<Template> pointPre;
    Ref<Material> edgeMaterial;
    Ref<AreaItem> areaItem;
    Color color;
    // The ring, in the order of adding.
    std::vector<AreaEdge> list;
    AreaEdge center;

    void Init() { RandomColor(); }
    void RandomColor();
    // Makes the point at p the current one; it is added when there is none.
    void Add(Vec2i p, Vec3f position);
    void Remove(Vec2i p);
    // Moves the current point.
    void Move(Vec2i p, Vec3f position);
    void SetCenter(Vec2i p, Vec3f position);
    // Builds the polygon again. With fewer than three points the last one stays.
    void Refresh();
    void RefreshAll();
    // Takes each point's cell from where its marker stands.
    void FixPosition();
    void Select();
    void UnSelect();

    // Strictly inside the box round the ring.
    bool IsIn(Vec3f position) const;
    bool Check() const { return areaItem->check; }
    // Valid until the next edit.
    const AreaEdge* Get(Vec2i p) const;
    // The first point beside this one that stands on none of the skipped cells.
    const AreaEdge* FindNextEdge(const AreaEdge& point, const std::unordered_set<Vec2i>& skipped) const;
    static bool IsHorn(const AreaEdge& prev, const AreaEdge& next);

    void OnStart() override;

private:
    void SetAlpha(float alpha) const;

    // A point is known by its marker.
    std::unordered_map<Vec2i, Ref<SceneObject>> map;
    Ref<SceneObject> current;
    float minX = 0, maxX = 0, minY = 0, maxY = 0;
};

}
