#pragma once

#include "engine/view/window/Screen.h"
#include "framework/ui/Beside.h"
#include "framework/ui/sizes/NodeSize.h"

#include <optional>

class Canvas;

namespace Qel {

// Fits the canvas beside it to screens of every shape, and tells SystemInput and the size components.
class CanvasSize : public Component
{
public:
    static const FieldTable& Fields();

    void OnStart() override { OnUpdate(); }
    void OnUpdate() override;
    void Refresh();
    // Left, bottom, right and top margins of the usable screen, in canvas units.
    void Set(Vec4f margins);

private:
    void TurnTo(Screen::Orientation orientation) const;
    float GetMatch(float ratio, float reference) const;

    float value = 0;
    float min = 0;
    float max = 0;
    std::vector<Ref<NodeSize>> sizeList;
    Vec4f full;

    // Its own, since a scene may have several canvases.
    std::optional<Vec2f> fittedSize;
    Beside<::Canvas> scaler;
};

}
