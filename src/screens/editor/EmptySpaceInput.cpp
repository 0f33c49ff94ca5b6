/*
 * Turns each frame's mouse and key state into calls on the terrain and the camera. The camera is
 * read first, so the cursor and the cell are taken after the map has moved. Painting, pressing and
 * the letter keys then work on that one cell, and a release also decides whether the page asks for
 * a confirmation or goes on building.
 */
#include "engine/base/Clock.h"
#include "engine/view/ui/graphics/Label.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "screens/editor/EmptySpace.h"

using Qel::BuildTerrain;

void EmptySpace::OnLateUpdate()
{
    if (!Page())
        return;
    // ReadCamera overwrites lastMouse, so the old place is kept here for the painted way.
    const Vec2f before = lastMouse;
    ReadCamera();
    cursor->SetPosition(GetRealPoint() + Vec3f{0, 0.1f, 0});
    if (Input::IsKeyUp(Key::F5))
        Export().Detach();
    const Vec2i cell = GetPoint();
    if (CheckRUI(Input::MousePosition()) == Qel::RUITypte::None)
    {
        // A drag that ends here must still reach the terrain, or it would miss the Up that belongs
        // to its Down.
        if (Terrain->IsDragging() && HasReleased())
            Release(cell);
        return;
    }
    text->SetText(Format("{0}", cell));
    ReadMouse(cell, before);
    ReadKeys(cell);
}

// The left button paints, so the middle one and the arrow keys move the map.
void EmptySpace::ReadCamera()
{
    constexpr float pixelsPerSecond = 900;
    const auto axis = [](Key less, Key more) {
        return float(Input::IsKeyHeld(more) - Input::IsKeyHeld(less));
    };
    // The map is pulled against the arrow: Right held alone gives -1, which is -18 pixels in a
    // frame of 0.02 seconds.
    Vec2f pull =
        Vec2f{axis(Key::Right, Key::Left), axis(Key::Up, Key::Down)} * (pixelsPerSecond * Clock::FrameTime());
    const Vec2f before = std::exchange(lastMouse, Input::MousePosition());
    // In the frame of the press the way still belongs to the time before it, so it doesn't pull
    // the map.
    if (Input::IsButtonHeld(2) && !Input::IsButtonDown(2))
        pull += lastMouse - before;
    if (pull.x != 0 || pull.y != 0)
        ScreenMove(pull.x, pull.y);
}

bool EmptySpace::HasReleased()
{
    return Input::IsButtonUp(0) || Input::IsButtonUp(1);
}

void EmptySpace::ReadMouse(Vec2i cell, Vec2f before)
{
    // A quick hand crosses several cells from frame to frame.
    constexpr float pixelsAStep = 12;
    const Vec2f way = lastMouse - before;
    const bool paints = item && (item->type == "block" || item->type == "cover") && Input::IsButtonHeld(0) &&
                        !Input::IsButtonDown(0);
    // A way of 40 pixels gives 3 steps, and the loop paints at 1/3 and 2/3 of it; the end is
    // painted by the Left call further down. Below 24 pixels nothing is added.
    const int32_t steps = paints ? int32_t(Length(way) / pixelsAStep) : 0;
    for (int32_t i = 1; i < steps; i++)
        Terrain->Left(CellAt(before + way * (float(i) / float(steps))));
    if (Input::IsButtonDown(0) || Input::IsButtonDown(1))
        Press(cell);
    if (HasReleased())
        Release(cell);
    if (Input::IsButtonHeld(0))
        Terrain->Left(cell);
    if (Input::IsButtonHeld(1))
        Terrain->Right(cell);
    if (Input::IsButtonUp(2))
        Terrain->Center(cell);
}

void EmptySpace::Press(Vec2i cell)
{
    Terrain->Down(cell);
    if (Terrain->GetMode() == BuildTerrain::Mode::MoveItem && !Terrain->GetItem(cell))
        Tell("editorItemRefused");
}

void EmptySpace::Release(Vec2i cell)
{
    // Counted before Up, which may take a patch out of the list.
    const size_t patches = Terrain->subList.size();
    Terrain->Up(cell);
    // One that does not fit is gone.
    if (Terrain->subList.size() < patches)
        Tell("editorPatchRefused");
    Terrain->HasPending() ? NeedConfirm() : Building();
}

void EmptySpace::ReadKeys(Vec2i cell)
{
    if (Input::IsKeyUp(Key('r')))
        Terrain->Refresh(cell);
    if (Input::IsKeyUp(Key('t')))
        Terrain->Clear(cell);
    if (Input::IsKeyUp(Key('q')))
        ChooseTemplate(itemIndex ? *itemIndex + 1 : 0);
    for (const ItemList& palette : map)
        if (Input::IsKeyUp(Key(palette.code)) && palette.key != itemKey)
            ChoosePalette(palette);
}
