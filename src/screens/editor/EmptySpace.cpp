/*
 * Joins the toolbar, the palettes, the pointer and the camera to the terrain that is edited. A
 * choice goes through the page even when the space makes it: a click on a button becomes a page
 * event, whose handler sets the terrain's mode and template, so toolbar and terrain agree. The
 * current palette, the index in it and the preview are kept together by SetTemplate and the mode
 * handlers.
 */
#include "screens/editor/EmptySpace.h"

#include "engine/view/ui/graphics/Label.h"
#include "framework/startup/scenes/SceneChange.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/looks/HexShape.h"
#include "game/terrain/maps/MapTools.h"
#include "screens/battle/MapPointer.h"
#include "screens/editor/EditorParts.h"
#include "screens/editor/EmptyPage.h"

#include <algorithm>

using Qel::BuildTerrain;

const FieldTable& EmptySpace::ItemList::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ItemList>("ItemList")
            .Add("key", &ItemList::key, "Its name")
            .Add("code", &ItemList::code, "The ASCII code of the key that chooses it")
            .Add("type", &ItemList::type, "\"block\", \"cover\", \"item\" or \"sub\"")
            .Add("list", &ItemList::list, "Its templates, in the order in which Q takes them");
    return table;
}

const FieldTable& EmptySpace::Fields()
{
    static const FieldTable table =
        FieldTable::Of<EmptySpace>("EmptySpace")
            .Base<MobileGameUISpace>()
            .Add("Terrain", &EmptySpace::Terrain, "The map that is edited")
            .Add("freeCamera", &EmptySpace::freeCamera, "The camera")
            .Add("text", &EmptySpace::text, "Shows the cell under the pointer")
            .Add("status", &EmptySpace::status, "Gets the text key of a notice")
            .Add("statusBox", &EmptySpace::statusBox, "Is shown with it, for a while")
            .Add("map", &EmptySpace::map, "The palettes; it begins with the first")
            .Add("itemKey", &EmptySpace::itemKey, "The palette of this name is not chosen by its key")
            .Add("currentBody", &EmptySpace::currentBody, "The parent of the current template's preview")
            .Add("maxNode", &EmptySpace::maxNode, "AutoPoint tries so many points round each one")
            .Add("findDistance", &EmptySpace::findDistance, "At most this many cells away")
            .Add("prohibitDistance", &EmptySpace::prohibitDistance, "And at least this many")
            .Add("random", &EmptySpace::random, "Its seed")
            .Add("Hex", &EmptySpace::Hex, "The pointer snaps to hexagons, not to squares")
            .Add("cursor", &EmptySpace::cursor, "Marks the cell under the pointer");
    return table;
}

void EmptySpace::InitBefore()
{
    // The toolbar has to be in place before InitAfter, which clicks its buttons to choose the
    // first palette.
    const auto root = std::make_shared<EmptyPage>(*Page());
    Page()->RegisterRootPage(root, root->InitState());
    Terrain->Set(this);
    Terrain->Init();
}

void EmptySpace::InitAfter()
{
    // Loading goes on in the background, and the setup below does not wait for it.
    Qel::Project::LoadBundle({{"Common"}}, [](float) {}).Detach();
    const EmptySystemEvent& ids = EmptySystemEvent::Ids();
    Page()->On(ids.ActionStart, [this] { Press(GetPoint()); });
    Page()->On(ids.ActionEnd, [this] { Release(GetPoint()); });
    // Makes a handler that ends a pending change in the given way and then tells the page to hide
    // the button for merging.
    const auto settle = [this](void (BuildTerrain::*how)()) {
        return [this, how] {
            (*Terrain.*how)();
            Building();
        };
    };
    Page()->On(ids.Confirm, settle(&BuildTerrain::Confirm));
    Page()->On(ids.Cancel, settle(&BuildTerrain::Cancel));
    Page()->On(ids.Merge, settle(&BuildTerrain::Merge));
    BindModes();
    BindClosing();
    // Comes last, because it works through page events and needs the handlers bound above. An
    // empty `map` makes at() throw.
    ChoosePalette(map.at(0));
}

void EmptySpace::BindModes()
{
    const EmptySystemEvent& ids = EmptySystemEvent::Ids();
    BindMode(ids.Block, "block", &BuildTerrain::BuildBlockMode);
    BindMode(ids.Plane, "cover", &BuildTerrain::BuildCoverMode);
    BindMode(ids.Item, "item", &BuildTerrain::SelectItemMode);
    BindMode(ids.Sub, "sub", &BuildTerrain::SelectSubMode);
    // Random takes the same way as Sub and differs only in the event.
    BindMode(ids.Random, "sub", &BuildTerrain::SelectSubMode);
    BindMode(ids.Area, "area", &BuildTerrain::SelectAreaMode);
    Page()->On(ids.Assets, [this](Ref<SceneObject> chosen) { SetTemplate(chosen.Get()); });
}

void EmptySpace::BindMode(Qel::SystemValue event, std::string_view type, void (BuildTerrain::*enter)())
{
    // Takes the first palette of the type, or none if there is no such palette, as may be the case
    // for "area". `item` points into `map`, so the list must not be changed while it is in use.
    // `type` is a view, which holds because BindModes passes literals.
    const auto enterMode = [this, type, enter] {
        const auto palette = std::ranges::find(map, type, &ItemList::type);
        item = palette == map.end() ? nullptr : &*palette;
        // Drops the template of the mode before, so that the new mode does not begin with one of
        // the wrong kind.
        SetTemplate(nullptr);
        (*Terrain.*enter)();
    };
    // The same event is bound twice, by payload: a plain click takes the first template of the
    // palette, and a click that carries a template takes that one.
    Page()->On(event, [this, enterMode] {
        enterMode();
        ChooseTemplate(0);
    });
    Page()->On(event, [this, enterMode](Ref<SceneObject> chosen) {
        enterMode();
        SetTemplate(chosen.Get());
    });
}

void EmptySpace::SetTemplate(const SceneObject* chosen)
{
    Terrain->SetAddAssets(chosen);
    itemIndex.reset();
    // Compares addresses, so only a template's own root is found, not a copy of it. Anything else,
    // also no template at all, leaves itemIndex empty.
    for (size_t i = 0; item && i < item->list.size(); i++)
        if (&item->list[i]->Root() == chosen)
            itemIndex = i;
    if (current)
        current->Destroy();
    // The preview is a fresh copy below currentBody, and choosing nothing leaves none.
    current = chosen ? Instantiate(*chosen, currentBody.Get()) : nullptr;
    // A preview has no neighbours to take its shape from, so a block is made as a Center one.
    if (auto* block = current ? current->Find<Qel::BuildBlock>() : nullptr)
        block->Make(Qel::BlockType::Center);
    else if (auto* cover = current ? current->Find<Qel::BuildCover>() : nullptr)
        cover->Refresh();
}

void EmptySpace::ChoosePalette(const ItemList& palette)
{
    // The palette's type "cover" belongs to the button "switchPlane". A type that is not in this
    // table clicks nothing.
    for (const auto& [type, button] : {std::pair("block", "switchBlock"),
                                       {"cover", "switchPlane"},
                                       {"item", "switchItem"},
                                       {"sub", "switchSub"}})
        if (palette.type == type)
            Page()->Click(button);
    // Set again after the click, whose handler takes the first palette of the type. With two
    // "block" palettes, choosing the second would otherwise end at the first.
    item = &palette;
    ChooseTemplate(0);
}

void EmptySpace::ChooseTemplate(size_t number) const
{
    // The number wraps round: in a list of 3, number 3 takes the first template and 4 the second.
    // The choice is made as a click so that the toolbar shows its name too, and SetTemplate
    // follows from the page's event.
    if (item && !item->list.empty())
        Page()->Click("switchAssets", PaletteButton::AsPayload(*item->list[number % item->list.size()]));
}

void EmptySpace::NeedConfirm() const
{
    Page()->Send(EmptySystemMessage::Ids().NeedConfirm);
}

void EmptySpace::Building() const
{
    Page()->Send(EmptySystemMessage::Ids().Building);
}

void EmptySpace::TerrainInit(int32_t x, int32_t y)
{
    freeCamera->InitSize(x, y);
}

void EmptySpace::ScreenMove(float x, float y)
{
    freeCamera->ChangeMove(x, y);
}

void EmptySpace::ScreenSize(float size)
{
    freeCamera->ChangeSize(size);
}

Vec2i EmptySpace::GetPoint() const
{
    return CellAt(Input::MousePosition());
}

Vec2i EmptySpace::CellAt(Vec2f pixel) const
{
    const Vec3f point = MapPointer::GroundAt(*freeCamera->Camera, pixel);
    // On squares each coordinate is rounded to the nearest whole number, with halves away from
    // zero: 1.6 gives 2, and -2.5 gives -3. The cell's y is the world's z.
    return Hex ? Qel::HexCube::FromPosition(point).ToOffset()
               : Vec2i{int32_t(std::lround(point.x)), int32_t(std::lround(point.z))};
}

Vec3f EmptySpace::GetRealPoint() const
{
    // Goes by way of the cell, so the result is the cell's centre and not the exact point under
    // the pointer.
    const Vec2i cell = GetPoint();
    return Hex ? HexShape::Centre(cell) : Vec3f{float(cell.x), 0, float(cell.y)};
}

void EmptySpace::AutoPoint()
{
    if (!HasItems())
        return;
    // Every point gets the template that is chosen now, whereas PlaceRandomItems picks one anew
    // for each cell.
    for (const Vec2i cell : Qel::MapTools::AutoFindNode(Terrain->x, Terrain->y, {}, maxNode, findDistance,
                                                        prohibitDistance, random))
        Terrain->AddItem(cell);
}

bool EmptySpace::HasItems() const
{
    return item && item->type == "item" && !item->list.empty();
}

void EmptySpace::PlaceRandomItems(bool onlyInner)
{
    if (!HasItems())
        return;
    // Remembered because the loop changes the terrain's template directly. The preview and
    // itemIndex are not touched by that, so putting it back at the end makes all three agree
    // again.
    const SceneObject* chosen = Terrain->Assets();
    // Counts tries and not items: with onlyInner, a cell without a Center block uses one up, and
    // the same cell can come up more than once.
    for (int tries = 0; tries < 100; tries++)
    {
        const Vec2i cell = {Random::Range(-(Terrain->x / 2), Terrain->x / 2),
                            Random::Range(-(Terrain->y / 2), Terrain->y / 2)};
        const Qel::BuildBlock* block = Terrain->GetBlock(cell);
        if (onlyInner && (!block || block->type() != Qel::BlockType::Center))
            continue;
        // The 1 taken off keeps the index inside the list even when the upper end is drawn: 3
        // templates give at most 2. HasItems has ruled out an empty list.
        Terrain->SetAddAssets(item->list[size_t(Random::Range(0, int32_t(item->list.size()) - 1))]);
        Terrain->AddItem(cell);
    }
    Terrain->SetAddAssets(chosen);
}
