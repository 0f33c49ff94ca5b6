#pragma once

#include "engine/base/maths/Extent.h"
#include "game/battlefield/bars/Bar.h"

namespace Qel {
class ImageHelper;
}

// A mark at the edge of the screen that points to something beyond it.
class TrackBar : public Bar
{
public:
    static const FieldTable& Fields();

    Ref<SceneObject> arrow;
    Ref<Image> image;
    Ref<Label> text;
    Ref<Qel::ImageHelper> icon;
    float inset = 0;

    // It shows either a number or an icon.
    void SetNum(int32_t i);
    void SetIcon(std::string_view i);
    void SetColor(Color c);
    // Where the arrow points on the screen.
    void SetUp(Vec3f up);
    // The pixels that it takes, with its arrow.
    Extent Box() const;
};
