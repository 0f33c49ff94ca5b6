#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// The marker of a TouchHelper: at the finger, or fixed beside what is touched.
class TouchItemHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void ShowAt(Vec3f touched);
    void Follow();
    void Hide();

private:
    Ref<::SceneObject> item;
    Vec3f offset;
    bool isFixed = false;
};

}
