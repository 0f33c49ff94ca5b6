#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Vectors.h"

#include <string>
#include <vector>

namespace Qel {

struct FormationSettings
{
    struct FormationItem
    {
        std::string key;
        std::vector<Vec2f> values;

        static const FieldTable& Fields();
    };

    std::vector<FormationItem> formationItems;

    static const FieldTable& Fields();
};

// Where the members of a squad stand.
namespace FormationTools {

FormationSettings LoadSettings();
// One offset on the ground for each of so many members; empty when there is no such formation.
std::vector<Vec2f> Get(int32_t key, float radius);

}

}
