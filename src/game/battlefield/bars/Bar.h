#pragma once

#include "engine/base/maths/Color.h"
#include "engine/tree/SceneObject.h"

class FieldTable;
class Image;
class Label;
enum class Group;
enum class Identity;
enum class Relation;

// A small piece of the battle's interface. Those that tint do it in Set(identity, group, relation), which
// reads only what it needs and leaves the look alone for values without a colour.
class Bar : public Component
{
public:
    bool show() const { return Object().IsActive(); }
    void Show() const { Object().SetActive(true); }
    void Hide() const { Object().SetActive(false); }
};
