#pragma once

#include "game/battlefield/ground/GridTerrain.h"
#include "game/battlefield/space/GameUiSpace.h"
#include "game/objects/space/BaseGameSpace.h"

class Camera;
class FreeCamera;

// The game space of every battle scene: builds the terrain, drives the camera, and reports to the UI space
// when the battlefield is ready.
class CoreGameSpace : public Qel::BaseGameSpace, public GridTerrain::Notice
{
public:
    static const FieldTable& Fields();

    Ref<::Camera> Camera;
    Ref<::FreeCamera> FreeCamera;
    Ref<SceneObject> OverlayBody;
    Ref<SceneObject> PassingBody;
    Ref<SceneObject> container;
    // Without a map server.
    bool local = false;

    // None before Render.
    Ref<::GridTerrain> GridTerrain;
    // What the plugins have reported since the last Restart.
    bool account = false;
    bool map = false;

    // None if the UI space does not implement it.
    ::GameUiSpace* GameUiSpace();

    // Builds the terrain "Terrains/{key}" in place of any earlier one, and calls back two frames later. If it
    // is missing or damaged, this logs why, calls MapLost, and never calls back.
    void Render(std::string_view key, std::function<void()> callback);
    void AccountFinish();
    void MapFinish();
    // Calls UiReady, unless nothing is rendered yet.
    void CheckReady();
    void Restart() { account = map = false; }
    // The first time Connect, then Reconnect.
    void UiReady();
    // From now on the terrain follows the camera.
    void GameReady();

    // These do nothing without a terrain.
    void UpdatePosition(Vec3f center);
    void UpdateProcess(float process);
    void CloseSync();
    void OpenSync();
    void CloseDataSync();

    // Registers the sync codecs of the game objects.
    static void Serialize();

    void TerrainInit(int32_t x, int32_t y) override;
    void TerrainFinish() override;
    void TerrainUpdate(Vec2f center) override;
    void OnLateUpdate() override;

protected:
    // A derived space calls this after it has registered its plugins.
    void OnInit() override;

private:
    void BuildTerrain(std::string_view key);
    void RemoveTerrain();

    std::function<void()> renderCb;
    int32_t num = 0;
    bool init = false;
    bool render = false;
    bool ready = false;
};
