/*
 * Joins the map's input and camera to the messages of the battle page. OnInit listens for the
 * page's aiming and camera events, the Screen methods move the camera or tell the page of the
 * input, and OnUpdate watches the input's level. Messages go out through Send, which drops them
 * while there is no page; OnInit and MapLost use the page directly and need it to be there.
 */
#include "screens/battle/CoreUISpace.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/scene/Camera.h"
#include "framework/core/LogTools.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/shell/Game.h"
#include "framework/ui/BasePage.h"
#include "framework/ui/conditions/BindHelper.h"
#include "game/battlefield/aiming/DragSelect.h"
#include "game/battlefield/aiming/DragSelectNode.h"
#include "game/battlefield/aiming/SkillShow.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/battlefield/space/CoreGameSpace.h"
#include "game/match/graph/BehaviourGraph.h"
#include "game/rules/battle/Global.h"
#include "screens/CoreSystemEvent.h"
#include "screens/CoreSystemMessage.h"
#include "screens/battle/MapPointer.h"

const FieldTable& CoreUISpace::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CoreUISpace>("CoreUISpace")
            .Base<MobileGameUISpace>()
            .Add("freeCamera", &CoreUISpace::freeCamera, "The camera of the map")
            .Add("gameSpace", &CoreUISpace::gameSpace, "The scene's game space")
            .Add("dragSelectNode", &CoreUISpace::dragSelectNode, "Shows where troops would march")
            .Add("dragSelect", &CoreUISpace::dragSelect, "Marks the target of a skill")
            .Add("skillShow", &CoreUISpace::skillShow, "Drops onto the target when a skill is cast")
            .Add("BindHelper", &CoreUISpace::BindHelper, "Pinned to the own build that was clicked; optional")
            .Add("board", &CoreUISpace::board, "The graph of the computer players, offline");
    return table;
}

Vec3f CoreUISpace::GetRealPoint(Vec2f v) const
{
    return MapPointer::GroundAt(*freeCamera->Camera, v);
}

Qel::HexCube CoreUISpace::GetHexCube(Vec2f v) const
{
    return MapPointer::CellAt(*freeCamera->Camera, v);
}

void CoreUISpace::Send(Qel::SystemValue message, const Payload& payload) const
{
    // Input may come before the program is ready.
    if (Qel::BasePage* page = Page())
        page->Send(message, payload);
}

void CoreUISpace::OnInit()
{
    const CoreSystemEvent& ids = CoreSystemEvent::Ids();
    Page()->On(ids.SelectTarget, [this](int32_t id) { StartAiming(id); });
    // A second handler for the same event, which takes no id: it passes the present pointer to
    // ScreenDrag, so that aiming does not wait for the first movement.
    Page()->On(ids.SelectTarget, [this] {
        const Vec2f pointer = Qel::SystemInput::Get().cp;
        ScreenDrag(pointer.x, pointer.y);
    });
    Page()->On(ids.CancelTarget, [this] { ScreenDragExit(); });
    Page()->On(ids.CancelSelect, [this] { CancelSelection(); });
    BindCamera();
}

void CoreUISpace::BindCamera()
{
    // The events carry a cell as text in offset coordinates, which becomes a hex cell and then a
    // point on the map. The handler keeps line as a bare pointer, so it has to be a string literal
    // or live as long as the handler.
    const auto bind = [this](Qel::SystemValue event, const char* line, auto move) {
        Page()->On(event, [line, move](const std::string& cell) {
            Qel::LogTools::Info(line, cell);
            // An empty cell is logged but moves nothing.
            if (!cell.empty())
                move(Qel::HexCube::FromOffset(Qel::MathTools::ToVector2(cell)).ToPosition());
        });
    };
    const CoreSystemEvent& ids = CoreSystemEvent::Ids();
    bind(ids.ToCenter, "ToCenter: {0}", [this](Vec3f to) { freeCamera->ToPosition(to, false); });
    bind(ids.SetCenter, "SetCenter: {0}", [this](Vec3f to) { freeCamera->SetPosition(to); });
    bind(ids.RefreshCenter, "RefreshCenter: {0}", [this](Vec3f to) { freeCamera->RefreshPosition(to); });
}

void CoreUISpace::OnConnect()
{
    Send(CoreSystemMessage::Ids().GameConnect);
}

void CoreUISpace::OnReconnect()
{
    Send(CoreSystemMessage::Ids().GameReconnect);
}

void CoreUISpace::SetIdentity(int32_t id)
{
    // The name comes from the player record, not from id, so that record has to hold the identity
    // before this runs.
    const std::string name = Global::GetIdentityString(Global::player().identity);
    Send(CoreSystemMessage::Ids().SetIdentity, id);
    Send(CoreSystemMessage::Ids().SetIdentity, name);
    Qel::CacheTools::SetVal("identity", name);
}

void CoreUISpace::MapLost()
{
    Page()->Trigger(Qel::SystemEvent::Ids().BackScene);
}

void CoreUISpace::OnUpdate()
{
    MobileGameUISpace::OnUpdate();
    // Compared with the last level sent, so the page hears of a change once and not in every
    // update.
    if (const int32_t shown = Qel::SystemInput::Get().level; shown != level)
        ChangeLevel(shown);
}

void CoreUISpace::ChangeLevel(int32_t l)
{
    level = l;
    Send(CoreSystemMessage::Ids().ChangeLevel, l);
}

void CoreUISpace::ScreenMove(float x, float y)
{
    if (dragStatus == DragStatus::Drag || gliding)
    {
        // The camera moves a fixed way for each pixel. On a screen of this many, the land keeps up with the
        // pointer at the usual zoom.
        constexpr Vec2f matchingHeight = {1230, 1450};
        // At least 1, so that a view without height does not lead to a division by zero.
        const float height = float(std::max(freeCamera->Camera->PixelSize().y, 1));
        // Both axes are divided by the height: a y of 10 pixels passes on 10 at a height of 1450,
        // and 20 at 725.
        freeCamera->ChangeMove(x * matchingHeight.x / height, y * matchingHeight.y / height);
    }
    if (IsMove())
        Send(CoreSystemMessage::Ids().ChangeMove);
}

void CoreUISpace::ScreenBoundary(float x, float y)
{
    // Only on PC does the edge of the screen move the camera; elsewhere the call has no effect.
    if (Qel::Game::GetDevicePlatform() == "PC")
        freeCamera->ChangeMove(x, y);
}

void CoreUISpace::ScreenSize(float size)
{
    freeCamera->ChangeSize(size);
    Send(CoreSystemMessage::Ids().ChangeSize, size);
}

void CoreUISpace::ScreenBack()
{
    // It first closes the menu of a building, as a press beside it does.
    const bool hasMenu = BindHelper && BindHelper->Object().IsActive();
    // One press sends one of the two: GameBack goes out only when the menu is hidden or the scene
    // has none.
    Send(hasMenu ? CoreSystemMessage::Ids().PressBeside : CoreSystemMessage::Ids().GameBack);
}
