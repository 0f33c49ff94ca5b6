#pragma once

#include "engine/view/scene/MeshBatch.h"
#include "game/battlefield/ground/RelationColors.h"
#include "game/terrain/looks/BorderMesh.h"

enum class Relation;

// The border of one account's land: a double line for the player, beads for an ally, teeth for an enemy. Its
// first material draws the shade, its second the line.
class AreaShow : public MeshBatch
{
public:
    struct Loop
    {
        std::vector<Vec3f> points;
        bool isOut = true;
    };

    static const FieldTable& Fields();

    Color green = RelationColors::own;
    Color blue = RelationColors::ally;
    Color red = RelationColors::enemy;

    // None changes nothing.
    void SetRelation(Relation r);
    void ChangeColor(Color c);
    void Clear();
    // A closed line in the world, with the land to its left.
    void AddList(std::vector<Vec3f> ps, bool isOut);

    const std::vector<Loop>& Loops() const { return loops; }
    Color GetColor() const { return color; }
    BorderStyle Style() const { return style; }

    void Show(SceneView& view) override;

private:
    std::vector<Loop> loops;
    Color color = RelationColors::neutral;
    BorderStyle style = BorderStyle::Line;
    bool changed = false; // the bands are made when they are next drawn
};
