#include "framework/ui/sizes/ViewSize.h"

#include "engine/base/Log.h"
#include "engine/tree/Classes.h"
#include "engine/view/window/Screen.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/Beside.h"

namespace Qel {

const FieldTable& ViewSize::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ViewSize>("ViewSize")
            .Base<NodeSize>()
            .Add("camera", &ViewSize::camera, "The camera")
            .Add("max", &ViewSize::max, "Field of view on screens wider than the canvas, in degrees")
            .Add("min", &ViewSize::min, "Field of view on screens like the canvas, in degrees")
            .Add("proportional", &ViewSize::proportional, "By the height of the screen, not by its shape")
            .Add("main", &ViewSize::isMain, "The game looks with this camera")
            .Add("ratio", &ViewSize::ratio, "Part of the pixels that UpdateScale lets cameras draw")
            .Add("width", &ViewSize::width, "Of the picture that UpdateResolution sets")
            .Add("height", &ViewSize::height, "Of the same picture");
    return table;
}

void ViewSize::RegisterMethods()
{
    Classes::AddMethod<ViewSize>("UpdateScale", &ViewSize::UpdateScale);
    Classes::AddMethod<ViewSize>("UpdateResolution", &ViewSize::UpdateResolution);
    Classes::AddMethod<ViewSize>("Console", &ViewSize::Console);
}

void ViewSize::OnRefresh(const ScreenShape& screen)
{
    const float part = proportional ? screen.pixels.y / screen.reference.y : screen.GetRatio();
    ::Camera& view = Required(camera, "camera");
    view.fieldOfView = Lerp(min, max, part);
    if (isMain)
        SystemInput::Get().view = view.fieldOfView;
}

void ViewSize::UpdateScale()
{
    Screen::SetRenderScale({ratio, ratio});
}

void ViewSize::UpdateResolution()
{
    constexpr int framesPerSecond = 30;
    Screen::SetResolution({width, height}, true, framesPerSecond);
}

void ViewSize::Console()
{
    ::Log::NotAnError("width:{0} height:{1} rWidth:{2} rHeight:{3} rate:{4}", Screen::Size().x,
                      Screen::Size().y, Screen::NativeSize().x, Screen::NativeSize().y,
                      Screen::NativeFrameRate());
}

}
