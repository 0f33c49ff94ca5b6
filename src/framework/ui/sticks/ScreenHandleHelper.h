#pragma once

#include "framework/ui/AllowHelper.h"
#include "framework/ui/movers/Glide.h"
#include "framework/ui/sticks/Pinch.h"

#include <optional>

namespace Qel {

// Measures how the whole screen is panned, zoomed and pushed at its edges, and publishes that in SystemInput
// for the play space. Reports Start at a press, and End when the pan has glided to rest. The left mouse
// button is also touch 0, and the touch's values stand.
class ScreenHandleHelper : public AllowHelper
{
public:
    static const FieldTable& Fields();

    void OnLateUpdate() override;
    void OnDisable() override { Clear(); }

protected:
    void OnAllowChange() override { Clear(); }

private:
    void GlideOn();
    void ReadMouse();
    void ReadTouches();
    void PushAtEdge(Vec2f point) const;
    void SetMoving(bool value);
    void Pan(Vec2f movement);
    void Clear();

    int32_t mouseIndex = 0;
    float boundarySpeed = 1;
    float pre = 10;

    bool moving = false;
    std::optional<Vec2f> oldPosition;
    Glide glide;
    Pinch pinch;
};

}
