#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// Where the items of a drag list can be dropped.
class DragExitHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void Select() { Switch(true); }
    void UnSelect() { Switch(false); }

    // In canvas units.
    int32_t x = 0;
    int32_t y = 0;
    int32_t width = 0;
    int32_t height = 0;

private:
    void Switch(bool selected);

    Ref<::SceneObject> select;
    Ref<::SceneObject> unSelect;
};

}
