/*
 * Takes a battle scene from its map key to a running terrain and links that terrain with the
 * camera and the UI. Render builds the terrain, which reports back through TerrainInit,
 * TerrainFinish and TerrainUpdate. TerrainFinish runs the caller's callback, tells the UI to
 * connect and then sets ready, after which late updates feed the camera's centre and process to
 * the terrain. A DataError while building removes the terrain and ends in MapLost instead.
 */
#include "game/battlefield/space/CoreGameSpace.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/scene/Camera.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/startup/scenes/BaseUISpace.h"
#include "framework/ui/overlays/OverlayService.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/objects/ground/TerrainService.h"
#include "game/objects/services/Formatters.h"
#include "game/skills/SkillPlans.h"
#include "game/skills/ai/Ai.h"

const FieldTable& CoreGameSpace::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CoreGameSpace>("CoreGameSpace")
            .Base<BaseGameSpace>()
            .Add("Camera", &CoreGameSpace::Camera, "The camera that shows the map")
            .Add("FreeCamera", &CoreGameSpace::FreeCamera, "What moves it")
            .Add("OverlayBody", &CoreGameSpace::OverlayBody, "The parent of the plates, on a canvas")
            .Add("PassingBody", &CoreGameSpace::PassingBody,
                 "The parent of what plates show for a moment, on a canvas below them")
            .Add("container", &CoreGameSpace::container, "The parent of what comes from the pool")
            .Add("local", &CoreGameSpace::local, "The battle runs without a map server");
    return table;
}

GameUiSpace* CoreGameSpace::GameUiSpace()
{
    // The leading colons are needed because inside the class this name means the method, not the
    // type. The result is null without a UI space, so callers test it.
    return UiSpace ? UiSpace->Object().Find<::GameUiSpace>() : nullptr;
}

void CoreGameSpace::OnInit()
{
    init = true;
    Qel::ObjectService::single()->SetContainer(container.Get());
    Qel::OverlayService::single()->SetCanvasAndCamera(OverlayBody.Get(), Camera.Get(), PassingBody.Get());
    // The arrow to the own base leads there.
    Qel::OverlayService::single()->SetClick([this](const std::string&, Qel::OverlayItem* item) {
        if (FreeCamera && item->element)
            FreeCamera->ToPosition(item->element->GetPosition(), true);
    });
    Qel::SkillPlans::RegisterForBattle();
    if (::GameUiSpace* ui = GameUiSpace())
        ui->Init();
}

void CoreGameSpace::OnLateUpdate()
{
    if (!init)
        return;
    // First, or the plates would trail a flying camera by a frame.
    if (FreeCamera)
        FreeCamera->Step();
    BaseGameSpace::OnLateUpdate();
    if (!ready)
        return;
    UpdatePosition(Qel::SystemInput::Get().center);
    UpdateProcess(Qel::SystemInput::Get().process);
}

void CoreGameSpace::Render(std::string_view key, std::function<void()> callback)
{
    // Stored before the build, since TerrainFinish takes it from here.
    renderCb = std::move(callback);
    try
    {
        BuildTerrain(key);
    }
    catch (const DataError& error)
    {
        Qel::LogTools::Error("The map {0} cannot be shown: {1}", key, error.what());
        // The error may come from the terrain's own Render, when GridTerrain is already set, so
        // the half-built terrain has to go too.
        RemoveTerrain();
        if (::GameUiSpace* ui = GameUiSpace())
            ui->MapLost();
        return;
    }
    // Set only after a build without an error. Until then AccountFinish and MapFinish record their
    // flags but do not reach the UI.
    render = true;
    Qel::LogTools::Process("RenderFinish");
}

void CoreGameSpace::BuildTerrain(std::string_view key)
{
    RemoveTerrain();
    GridTerrain = dynamic_cast<::GridTerrain*>(Qel::TerrainService::Create(key));
    // The cast yields null both when nothing was created and when the result is another kind of
    // terrain.
    if (!GridTerrain)
        throw DataError("it has no terrain");
    // The terrain gets its mode and its listener before Render, so both are in place for whatever
    // it does there.
    GridTerrain->local = local;
    GridTerrain->Set(this);
    GridTerrain->Render();
}

void CoreGameSpace::RemoveTerrain()
{
    // Stops the late updates from feeding a terrain until the next one has finished.
    ready = false;
    if (::GridTerrain* old = std::exchange(GridTerrain, nullptr).Get())
    {
        // Detached before it is destroyed, so the old terrain cannot report to this space while
        // its successor is being built.
        old->Set(nullptr);
        old->Object().Destroy();
    }
}

void CoreGameSpace::AccountFinish()
{
    Qel::LogTools::Process("AccountFinish");
    account = true;
    CheckReady();
}

void CoreGameSpace::MapFinish()
{
    Qel::LogTools::Process("MapFinish");
    map = true;
    CheckReady();
}

void CoreGameSpace::CheckReady()
{
    // The terrain, account and map reports all pass through here, so each one that comes after a
    // successful Render counts as a separate UiReady.
    if (render)
        UiReady();
}

void CoreGameSpace::UiReady()
{
    Qel::LogTools::Process("UiReady {0}", num);
    // The count goes up even without a UI space. Num 0 leads to Connect, 1 and above to Reconnect,
    // and Restart does not set it back.
    const bool isFirst = num++ == 0;
    if (::GameUiSpace* ui = GameUiSpace())
        isFirst ? ui->Connect() : ui->Reconnect();
}

void CoreGameSpace::GameReady()
{
    ready = true;
    if (GridTerrain)
        GridTerrain->OpenDataSync();
}

void CoreGameSpace::UpdatePosition(Vec3f center)
{
    if (GridTerrain)
        GridTerrain->UpdateCenter(center);
}

void CoreGameSpace::UpdateProcess(float process)
{
    if (GridTerrain)
        GridTerrain->UpdateProcess(process);
}

void CoreGameSpace::CloseSync()
{
    if (GridTerrain)
        GridTerrain->CloseSync();
}

void CoreGameSpace::OpenSync()
{
    if (GridTerrain)
        GridTerrain->OpenSync();
}

void CoreGameSpace::CloseDataSync()
{
    if (GridTerrain)
        GridTerrain->CloseDataSync();
}

void CoreGameSpace::Serialize()
{
    Qel::RegisterObjectFormatters();
    Qel::Corvane::Logic::SerializeTypes::Register(Qel::ControlFormatter<Qel::Ai>::instance);
}

void CoreGameSpace::TerrainInit(int32_t x, int32_t y)
{
    Qel::LogTools::Process("TerrainInit");
    if (FreeCamera)
    {
        // The halving is done in integers before the conversion: 100 gives 50, and so does 101.
        FreeCamera->maxWidth = float(x / 2);
        FreeCamera->maxHeight = float(y / 2);
    }
    if (::GameUiSpace* ui = GameUiSpace())
        ui->InitSize(x, y);
}

void CoreGameSpace::TerrainFinish()
{
    Qel::LogTools::Process("TerrainFinish");
    // Taken out, since it may render again.
    if (const auto callback = std::exchange(renderCb, nullptr))
        callback();
    // The UI is told before GameReady opens the data sync, so Connect or Reconnect runs first.
    CheckReady();
    GameReady();
}

void CoreGameSpace::TerrainUpdate(Vec2f center)
{
    // The opposite direction of UpdatePosition: here the terrain moves the camera's centre.
    if (FreeCamera)
        FreeCamera->UpdateCenter(center);
}
