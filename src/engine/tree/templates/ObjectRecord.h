#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Transforms.h"
#include "engine/tree/templates/Template.h"

// An object as its file holds it.
struct ObjectRecord
{
    std::string name;
    std::string id;
    Ref<Template> source = {};
    bool isNew = false;
    bool active = true;
    int32_t layer = 0;
    Vec3f position;
    Vec3f rotation;
    Vec3f scale = {1, 1, 1};
    Json components;
    Json children;

    static const FieldTable& Fields();
};

// Leaves out of a written record what a new record would hold anyway.
Json WithoutDefaults(const Json& written, const Json& defaults);
