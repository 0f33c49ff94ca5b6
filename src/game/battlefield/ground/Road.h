#pragma once

#include "engine/view/renderers/LineRenderer.h"

// The line of a Road.
class RoadLine : public Component
{
public:
    static const FieldTable& Fields();

    Ref<LineRenderer> line;
    Vec3f offset;

    void SetList(std::vector<Vec3f> l);
    void Show() { line->points = list; }
    void Hide() { line->points.clear(); }

private:
    std::vector<Vec3f> list;
};

// One road as a line, drawn while either of its ends is shown.
class Road
{
public:
    // At least one cell.
    void SetPath(std::vector<Vec2i> p);
    Vec2i Start() const { return path.front(); }
    Vec2i End() const { return path.back(); }
    std::vector<Vec3f> MakeLine() const;

    // Takes the line from the pool; the first Show of an end does it.
    void Init();
    void Show(Vec2i p);
    void Hide(Vec2i p);
    void Show();
    void Hide();
    RoadLine* Line() const { return line.Get(); }

private:
    void SetShown(Vec2i p, bool shown);

    Ref<RoadLine> line;
    std::vector<Vec2i> path = {Vec2i()};
    bool startShow = false;
    bool endShow = false;
};
