/*
 * Places a UI element at the screen position of a scene object and can scale it by the camera's
 * height. The bound bool switches the following on and off, and OnLateUpdate repeats Refresh while
 * it is on.
 */
#include "framework/ui/conditions/BindHelper.h"

#include "framework/ui/Beside.h"

namespace Qel {

const FieldTable& BindHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BindHelper>("BindHelper")
            .Base<NodeHelper>()
            .Add("Camera", &BindHelper::Camera, "The camera that sees the object")
            .Add("obj", &BindHelper::obj, "The object of the scene")
            .Add("scale", &BindHelper::scale, "Smaller the higher the camera is")
            .Add("invert", &BindHelper::invert, "Follow while the value is false")
            .Add("number", &BindHelper::number, "With scale: how much smaller for each unit of height")
            .Add("max", &BindHelper::max, "With scale: the size at height 0, in hundredths");
    return table;
}

void BindHelper::OnLateUpdate()
{
    // False until a first value is bound, so nothing follows before that.
    if (allow)
        Refresh();
}

void BindHelper::SetObj(::SceneObject* object)
{
    obj = object;
    // Moves the element at once, even while following is off.
    Refresh();
}

void BindHelper::Refresh()
{
    if (!Camera || !obj)
        return;
    const Vec3f point = Camera->WorldToScreen(obj->Position());
    Object().SetPosition({point.x, point.y, 0});
    if (scale)
    {
        // With max 120, number 2 and a camera at height 10 the size is (120 - 20) / 100 = 1.
        const float size = (max - Camera->Object().Position().y * number) / 100;
        Object().SetLocalScale({size, size, size});
    }
}

}
