#pragma once

#include "engine/base/Ref.h"
#include "engine/base/maths/Vectors.h"

#include <memory>
#include <string>
#include <vector>

class Road;

namespace Velkarn::Elements {
class BuildElement;
class DataElement;
class NodeElement;
class UnitElement;
}

namespace Qel {

// What stands on one cell of the map.
struct GridInfo
{
    std::string ToString() const;

    Vec3f position;
    Vec2i offset;
    Ref<Velkarn::Elements::NodeElement> nodeElement;
    Ref<Velkarn::Elements::BuildElement> buildElement;
    // Copy a list before a loop that may move, make or destroy elements.
    std::vector<Ref<Velkarn::Elements::UnitElement>> unitElements;
    std::vector<Ref<Velkarn::Elements::DataElement>> dataElements;
    // Those that start or end here.
    std::vector<std::shared_ptr<Road>> Roads;
    // How many see the cell.
    uint32_t view = 0;
    // Its elements have yet to learn that it came into view or left it.
    bool change = false;
    // For a road cell, the site of the area that owns it.
    Vec2i belong;
    bool road = false;
};

}
