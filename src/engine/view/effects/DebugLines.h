#pragma once

#include "engine/base/maths/Color.h"
#include "engine/base/maths/Vectors.h"

class SceneView;

// Thin lines in the world for developers. Each shows for the frame in which it was added.
namespace DebugLines {

// For the lines that name no colour.
void SetColor(Color color);

void Add(Vec3f from, Vec3f to);
void Add(Vec3f from, Vec3f to, Color color);
// The edges of a box along the axes.
void AddBox(Vec3f centre, Vec3f size);

// For SceneDrawing.
void Show(SceneView& view);

}
