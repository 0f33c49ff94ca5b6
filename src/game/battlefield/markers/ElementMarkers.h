#pragma once

#include "game/battlefield/ground/RelationColors.h"
#include "game/battlefield/markers/Marker.h"

class SpriteRenderer;

// A selection ring, tinted by relation or side. None keeps the tint.
class SelectTool : public Marker
{
public:
    static const FieldTable& Fields();

    Color self = RelationColors::own;
    Color partner = RelationColors::ally;
    Color enemy = RelationColors::enemy;
    Ref<SpriteRenderer> renderer;
    float radius = 1;

    void SetSize(float size) const { Markers::CoverCells(Object(), size, radius); }
    void Set(Relation r) const;
    void Set(Identity i) const;
};

// A sign with one part for an enemy and one for an ally.
class SignTool : public Marker
{
public:
    static const FieldTable& Fields();

    Ref<SceneObject> second;
    Ref<SceneObject> three;
    float radius = 1;

    void SetSize(float size) const { Markers::CoverCells(Object(), size, radius); }
    // Other relations change nothing.
    void SetRelation(Relation r) const;
};
