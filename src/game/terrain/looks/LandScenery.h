#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Color.h"
#include "engine/tree/Component.h"
#include "engine/view/art/Mesh.h"

#include <memory>
#include <string>
#include <vector>

// A piece of land that an author drew as text, shown by the mesh renderer beside it: the land with its first
// material, the borders with its second.
class LandScenery : public Component
{
public:
    static const FieldTable& Fields();

    // From far to near, one letter a cell: "." grass, "," meadow, "f" field, "s" sand, "w" wood, "r" rock.
    std::vector<std::string> ground;
    // The same with the seats of those who own the cells, "1" to "9".
    std::vector<std::string> owners;
    std::vector<Color> players;
    int32_t seed = 0;
    // How far the open sea reaches; 0 for none.
    float sea = 0;

    void OnCreate() override;

private:
    std::unique_ptr<Mesh> mesh;
};
