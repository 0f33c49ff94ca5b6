#pragma once

#include "engine/tree/entities/OwnedEntity.h"
#include "engine/view/scene/NavSurface.h"

#include <string>

class MeshRenderer;

namespace Qel {

// One piece of a terrain, as a source of the navigation mesh and as an entity for hit queries.
class TerrainMesh : public Component
{
public:
    static const FieldTable& Fields();

    std::string key;
    int32_t id = 0;
    std::string templateName;
    bool physics = false;
    bool grid = false;
    std::string showName;
    int32_t area = 0;
    // Only with `physics`.
    OwnedEntity entity;

    // The component that holds the piece's own mesh, or none.
    MeshRenderer* MeshFilter() const;
    static Mesh* GetGridMesh();

    virtual NavSource GetNavMesh() { return grid ? GetGridNavMesh() : GetRealNavMesh(); }
    virtual int32_t GetArea() const { return area; }
    NavSource GetRealNavMesh();
    NavSource GetGridNavMesh() { return Describe(GetGridMesh()); }
    // After the piece moved: brings the last description up to date and returns it.
    const NavSource& UpdateNavMesh();

    void NameToKey();
    void KeyToName();
    // Marks the entity as terrain at the piece's place. Its collider has no shape.
    void MakeCollider();

    // An override calls this too.
    void OnCreate() override;

private:
    NavSource Describe(Ref<Mesh> mesh);

    NavSource source;
};

}
