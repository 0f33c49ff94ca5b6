/*
 * Sets up the space for pooled objects and saves what its camera sees as a PNG. SaveScreenshot has
 * TakeScreenshot draw into an off-screen texture and encode the pixels, then writes the result; an
 * error from either step goes back to the caller.
 */
#include "screens/start/OtherSpace.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/base/files/Files.h"
#include "engine/view/Painter.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/scene/SceneDrawing.h"
#include "engine/view/window/Screen.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/battlefield/space/OtherPlugin.h"

#include <cstring>

const FieldTable& OtherSpace::Fields()
{
    static const FieldTable table =
        FieldTable::Of<OtherSpace>("OtherSpace")
            .Base<Qel::BaseGameSpace>()
            .Add("container", &OtherSpace::container, "Parent of pooled objects")
            .Add("cam", &OtherSpace::cam, "The camera of screenshots")
            .Add("width", &OtherSpace::width, "Of a screenshot, in pixels")
            .Add("height", &OtherSpace::height, "Of a screenshot, in pixels")
            .Add("path", &OtherSpace::path, "What follows the data folder in a screenshot's file name");
    return table;
}

void OtherSpace::OnInit()
{
    RegisterPlugin(std::make_shared<Qel::OtherPlugin>());
    Qel::ObjectService::single()->SetContainer(container.Get());
}

Result<void> OtherSpace::SaveScreenshot()
{
    Log::Info("SaveScreenshot: width: {0}, height: {1}", Screen::Size().x, Screen::Size().y);
    const Result<ImageData> image = TakeScreenshot();
    if (!image)
        return ::Error{image.ErrorText()};
    // The parts are joined without a separator: path "a_" and time 1700000000000 end the name with
    // "a_1700000000000.png".
    return Files::Write(Format("{0}{1}{2}.png", Folders::Data(), path, image->timestamp), image->data);
}

Result<OtherSpace::ImageData> OtherSpace::TakeScreenshot()
{
    // Checked before any size is used, as a negative width would become a huge number in the
    // size_t product below.
    if (!cam || width <= 0 || height <= 0)
        return ::Error{"a screenshot needs a camera and a size"};
    // With a depth buffer: without one, far faces would cover near ones.
    const auto target = std::make_shared<RenderTexture>(width, height);
    // The camera only borrows the texture, which dies with this method, so the pointer is taken
    // back below before any return.
    cam->target = target.get();
    SceneDrawing::Draw(Painter::Current(), *cam);
    Painter::Current().ReadBack(*target);
    cam->target = nullptr;

    Picture picture = {width, height, std::vector<uint32_t>(size_t(width) * size_t(height))};
    // The copy needs exactly as many bytes as the picture holds: 2 by 3 pixels make 6 values, or
    // 24 bytes. A texture without pixels has 0 and ends here.
    if (target->Pixels().size() != picture.pixels.size() * sizeof(uint32_t))
        return ::Error{"nothing can be drawn without a display"};
    std::memcpy(picture.pixels.data(), target->Pixels().data(), target->Pixels().size());
    return ImageData{Clock::UnixMilliseconds(), WritePng(picture)};
}
