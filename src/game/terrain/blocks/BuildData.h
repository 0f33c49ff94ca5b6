#pragma once

#include "engine/tree/Component.h"
#include "engine/tree/templates/Template.h"

namespace Qel {

// The templates of a map's blocks and items. A template's place in its list is its number in the map files,
// so the editor and the battlefield need the same lists.
class BuildData : public Component
{
public:
    static const FieldTable& Fields();

    std::vector<Ref<Template>> bList;
    std::vector<Ref<Template>> iList;
};

}
