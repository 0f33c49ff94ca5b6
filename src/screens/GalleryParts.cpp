/*
 * Feeds the widgets that need code behind them. The walker registers itself with the overlay and
 * mini-map services at its start, ticks both on each late update and plays texts on its plate. The
 * board reads the shared input on each update to move its piece, adds its picture to that input
 * and shows the data handed to it as text.
 */
#include "screens/GalleryParts.h"

#include "engine/base/Clock.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/graphics/RawImage.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/overlays/MiniMapService.h"
#include "framework/ui/overlays/OverlayService.h"
#include "framework/ui/overlays/OverlayText.h"

const FieldTable& GalleryWalker::Fields()
{
    static const FieldTable table = FieldTable::Of<GalleryWalker>("GalleryWalker")
                                        .Add("camera", &GalleryWalker::camera, "The camera that shows it")
                                        .Add("overlays", &GalleryWalker::overlays, "Holds its plate")
                                        .Add("map", &GalleryWalker::map, "The mini-map that follows it");
    return table;
}

void GalleryWalker::OnStart()
{
    constexpr int32_t fieldSize = 12;
    Qel::OverlayService::single()->SetCanvasAndCamera(overlays.Get(), camera.Get());
    // Fills plate, which Say needs as the place for its texts.
    Qel::OverlayService::single()->OpenOverlayItem("Gallery", plate, this);

    const auto markers = Qel::MiniMapService::single();
    markers->SetMap(&*map, fieldSize, fieldSize);
    markers->SetTarget(this);
    markers->ApplyMiniMapItem(nullptr, this);
}

void GalleryWalker::OnLateUpdate()
{
    Qel::OverlayService::single()->OnUpdate();
    Qel::MiniMapService::single()->OnUpdate();
}

void GalleryWalker::Say(const std::string& type, const std::string& text)
{
    // The callback holds text by reference, so it may run only during this call.
    Qel::OverlayService::single()->ApplyOverlayText(type, plate.Get(),
                                                    [&](Qel::OverlayText* shown) { shown->Play(text); });
}

const FieldTable& GalleryBoard::Fields()
{
    static const FieldTable table = FieldTable::Of<GalleryBoard>("GalleryBoard")
                                        .Add("piece", &GalleryBoard::piece, "What the gestures move")
                                        .Add("picture", &GalleryBoard::picture, "Published as \"stage\"")
                                        .Add("heard", &GalleryBoard::heard, "Shows the value it was given");
    return table;
}

void GalleryBoard::OnUpdate()
{
    constexpr float stickSpeed = 300;
    constexpr Vec2f reach = {150, 60};
    Qel::SystemInput& input = Qel::SystemInput::Get();
    const Vec2f pan = input.sm ? Vec2f{input.sx, input.sy} : Vec2f();
    // While so is set, it wins over the pan. Its values are a speed: sh of 1 with a frame time of
    // 0.02 gives 300 * 0.02 = 6, while sx and sy count as a whole step.
    const Vec2f step = input.so ? Vec2f{input.sh, input.sv} * (stickSpeed * Clock::FrameTime()) : pan;
    const Vec3f place = piece->LocalPosition();
    // Keeps x within 150 and y within 60 of the origin: 148 + 6 ends at 150.
    piece->SetLocalPosition({std::clamp(place.x + step.x, -reach.x, reach.x),
                             std::clamp(place.y + step.y, -reach.y, reach.y), 0});
    if (picture->GetPicture())
        input.Add("stage", picture->GetPicture());
}

void GalleryBoard::SetData(std::string_view text)
{
    // The overloads for numbers, flags and objects end here as JSON text; the one for arrays shows
    // nothing.
    heard->SetText(std::string(text));
}
