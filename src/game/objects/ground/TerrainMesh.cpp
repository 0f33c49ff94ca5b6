/*
 * Describes a piece to the navigation mesh and places its entity for hit queries. Each description
 * is kept in source, so that UpdateNavMesh can renew it after a move without looking up the mesh
 * again.
 */
#include "game/objects/ground/TerrainMesh.h"

#include "engine/tree/entities/EntityTransforms.h"
#include "engine/world/EntityCollider.h"
#include "framework/core/geometry/ModelTools.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/entities/EntityData.h"

namespace Qel {

const FieldTable& TerrainMesh::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TerrainMesh>("TerrainMesh")
            .Add("key", &TerrainMesh::key, "The kind of piece")
            .Add("id", &TerrainMesh::id, "The number of an item")
            .Add("template", &TerrainMesh::templateName, "The template that it stands for")
            .Add("physics", &TerrainMesh::physics, "Whether it has an entity for hit queries")
            .Add("grid", &TerrainMesh::grid, "Whether walkers see a flat square in place of its mesh")
            .Add("showName", &TerrainMesh::showName, "Its name in the editor")
            .Add("area", &TerrainMesh::area, "Its navigation area");
    return table;
}

void TerrainMesh::OnCreate()
{
    // physics is read here once; setting it later creates no entity.
    if (physics)
        entity = OwnedEntity::Create();
}

MeshRenderer* TerrainMesh::MeshFilter() const
{
    return Object().Find<MeshRenderer>();
}

Mesh* TerrainMesh::GetGridMesh()
{
    return ModelTools::gridMesh();
}

NavSource TerrainMesh::GetRealNavMesh()
{
    const MeshRenderer* filter = MeshFilter();
    // Without a renderer the piece is described with no mesh.
    return Describe(filter ? filter->mesh : nullptr);
}

NavSource TerrainMesh::Describe(Ref<Mesh> mesh)
{
    // GetArea is virtual, so a derived piece can choose its area here.
    source = {mesh, Object().LocalToWorld(), GetArea()};
    return source;
}

const NavSource& TerrainMesh::UpdateNavMesh()
{
    // Only the transform is renewed. Mesh and area stay as last described, so GetNavMesh has to
    // come first.
    source.transform = Object().LocalToWorld();
    return source;
}

void TerrainMesh::NameToKey()
{
    key = Object().Name();
}

void TerrainMesh::KeyToName()
{
    Object().SetName(key);
}

void TerrainMesh::MakeCollider()
{
    if (!entity)
        return;
    EntityWorld& world = ObjectService::EntityManager();
    // The place is copied, so a piece that moves needs another call for its entity to follow.
    world.Set(entity, LocalTransform{Object().Position(), 1, Object().Rotation()});
    world.Set<TerrainData>(entity);
    world.Set<EntityCollider>(entity);
}

}
