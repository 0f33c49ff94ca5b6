/*
 * Maps pointer and key events to edits of the terrain, chosen by the current mode. A press in a
 * select mode picks up or creates the thing at the cell and, for subs and items, switches to a
 * move or refresh mode. Left then moves it, and Up finishes through EndDrag, which confirms the
 * thing and returns to the select mode. Between events the thing is held in tmpItem, tmpTerrain,
 * tmpArea or tmpCover.
 */
#include "engine/base/Clock.h"
#include "engine/view/input/Input.h"
#include "game/terrain/areas/BuildArea.h"
#include "game/terrain/blocks/BuildCover.h"
#include "game/terrain/blocks/BuildItem.h"
#include "game/terrain/blocks/BuildTerrain.h"

namespace Qel {

namespace {

constexpr int leftButton = 0;
constexpr int rightButton = 1;

bool IsControlPress(int button)
{
    return Input::IsKeyHeld(Key::Control) && Input::IsButtonDown(button);
}

}

void BuildTerrain::EnterMode(Mode next, const SceneObject* nextAssets)
{
    // Must come before the mode changes: EndDrag reads the old mode to know what is being dragged
    // and has to be confirmed.
    EndDrag();
    mode = next;
    SetAddAssets(nextAssets);
}

void BuildTerrain::Down(Vec2i p)
{
    pressTime = Clock::GameTime();
    clickP = p;
    if (mode == Mode::SelectArea)
        DownOnArea(p);
    else if (mode == Mode::SelectSub)
        DownOnSub(p);
    else if (mode == Mode::SelectItem)
        DownOnItem(p);
}

void BuildTerrain::DownOnArea(Vec2i p)
{
    if (IsControlPress(leftButton))
    {
        FinishArea();
        SelectArea(p);
        // On an existing area the press just selects it. Elsewhere a new area is begun, with p as
        // its first cell.
        add = !tmpArea;
        if (!add)
            return;
        AddArea();
        AddArea(p);
    }
    else if (IsControlPress(rightButton))
    {
        FinishArea();
        SelectArea(p);
        RemoveArea();
    }
    else if (Input::IsButtonDown(leftButton))
        AddArea(p);
    else if (Input::IsButtonDown(rightButton))
        RemoveArea(p);
}

void BuildTerrain::DownOnSub(Vec2i p)
{
    SelectSub(p);
    // The turn itself waits for Up. Without a sub the mode stays, so Up has nothing to refresh.
    if (IsControlPress(leftButton))
        mode = tmpTerrain ? Mode::RefreshSub : mode;
    else if (Input::IsButtonDown(leftButton))
    {
        add = !tmpTerrain;
        if (add)
            AddSub(p);
        // Also set when AddSub made nothing for want of assets; MoveSub and ConfirmSub do nothing
        // without a tmpTerrain.
        mode = Mode::MoveSub;
    }
    else if (Input::IsButtonDown(rightButton))
        RemoveSub();
}

void BuildTerrain::DownOnItem(Vec2i p)
{
    SelectItem(p);
    // With Control held but no item at p, the press falls through to the next branch and adds one,
    // unlike in DownOnSub.
    if (IsControlPress(leftButton) && tmpItem)
        mode = Mode::RefreshItem;
    else if (Input::IsButtonDown(leftButton))
    {
        add = !tmpItem;
        if (add)
            AddItem(p);
        mode = Mode::MoveItem;
    }
    else if (Input::IsButtonDown(rightButton))
    {
        RemoveItem(p);
        tmpItem = nullptr;
    }
}

void BuildTerrain::Up(Vec2i p)
{
    if (mode == Mode::BuildCover)
    {
        // A click is a release on the pressed cell within clickTime. AddCover sets add, so a click
        // that has just laid a cover does not refresh it too.
        const bool click = Clock::GameTime() - pressTime < double(clickTime) && p == clickP;
        if (BuildCover* cover = GetCover(p); cover && click && !add)
            cover->Refresh();
        // The next area cover then starts a group of its own.
        tmpCover = nullptr;
    }
    else if (mode == Mode::RefreshItem && tmpItem)
        tmpItem->Refresh();
    else if (mode == Mode::RefreshSub && tmpTerrain)
        tmpTerrain->Refresh();
    // Comes last, since EndDrag lets go of the item or sub that the branches above still use.
    EndDrag();
}

bool BuildTerrain::IsDragging() const
{
    return IsDraggingItem() || IsDraggingSub() || tmpCover;
}

void BuildTerrain::EndDrag()
{
    if (IsDraggingItem())
    {
        ConfirmItem();
        tmpItem = nullptr;
        mode = Mode::SelectItem;
    }
    else if (IsDraggingSub())
    {
        // Registers the sub at its new cells or, if it does not fit there, removes it.
        ConfirmSub();
        CancelSub();
        mode = Mode::SelectSub;
    }
}

void BuildTerrain::Left(Vec2i p)
{
    switch (mode)
    {
    case Mode::BuildBlock:
        return Input::IsKeyHeld(Key::Control) ? Refresh(p) : AddBlock(p);
    case Mode::BuildCover:
        return AddCover(p);
    case Mode::MoveItem:
        return Input::IsKeyUp(Key::Control) ? Refresh(p) : MoveItem(p);
    case Mode::MoveSub:
        return Input::IsKeyUp(Key::Control) ? Refresh(p) : MoveSub(p);
    case Mode::SelectArea:
        return MoveArea(p);
    default:
        return;
    }
}

void BuildTerrain::Right(Vec2i p)
{
    if (mode == Mode::BuildCover)
        RemoveCover(p);
    else if (mode == Mode::BuildBlock)
        RemoveBlock(p);
}

void BuildTerrain::Center(Vec2i p)
{
    if (mode != Mode::SelectArea || !tmpArea)
        return;
    // With both keys held the colour wins. With neither, the area is confirmed and tmpArea is let
    // go if its check passes.
    if (Input::IsKeyHeld(Key('r')))
        tmpArea->RandomColor();
    else if (Input::IsKeyHeld(Key('c')))
        tmpArea->SetCenter(p, FormatPosition(p));
    else
        ConfirmArea();
}

void BuildTerrain::Refresh(Vec2i p)
{
    if (mode == Mode::BuildBlock)
        RefreshBlock(p);
    else if (mode == Mode::MoveItem && tmpItem)
        tmpItem->Refresh();
    else if (mode == Mode::MoveSub && tmpTerrain)
        tmpTerrain->Refresh();
}

void BuildTerrain::Clear(Vec2i p)
{
    const BuildItem* item = GetItem(p);
    // A site needs its land.
    if (mode == Mode::BuildBlock && !(item && item->IsSite()))
        ClearBlock(p);
}

void BuildTerrain::Confirm()
{
    if (mode == Mode::BuildCover)
        ConfirmCover();
    else if (mode == Mode::SelectItem)
        ConfirmItem();
    else if (mode == Mode::SelectSub)
        ConfirmSub();
}

void BuildTerrain::Cancel()
{
    if (mode == Mode::BuildCover)
        CancelCover();
    else if (mode == Mode::SelectItem)
        CancelItem();
    else if (mode == Mode::SelectSub)
        CancelSub();
}

}
