#pragma once

#include "engine/view/renderers/LineRenderer.h"
#include "game/battlefield/ground/RelationColors.h"

enum class Relation;

// The line along one leg of a route. All who show the leg share it, and it is drawn while any of them does.
class RoadShow : public Component
{
public:
    // Above roads, borders and shadows.
    static constexpr Vec3f lift = {0, 0.02f, 0};

    static const FieldTable& Fields();

    Color green = RelationColors::own;
    Color blue = RelationColors::ally;
    Color red = RelationColors::enemy;
    Ref<LineRenderer> line;
    Ref<LineRenderer> edge;

    // The way to a neutral build is red too.
    void SetRelation(Relation r);
    void ChangeColor(Color c);
    void ShowPath(std::span<const Vec2i> path);
    void HidePath();
    // Whatever the count; an empty path hides the line.
    void SetPath(std::span<const Vec2i> path);
    static std::vector<Vec3f> MakeLine(std::span<const Vec2i> p);

private:
    int32_t total = 0;
};
