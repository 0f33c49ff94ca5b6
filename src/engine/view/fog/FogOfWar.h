#pragma once

#include "engine/view/fog/FogMap.h"
#include "engine/view/renderers/Renderer.h"

// Lets its team see round the object.
class FogOfWarUnit : public Component
{
public:
    static const FieldTable& Fields();

    int32_t team = 0;
    float radius = 3;
    float softEdge = 0.3f;
    Vec2f offset;
    bool absoluteOffset = false;
    bool byCells = false;

    FogShape Shape(FogPlane plane) const;

    void OnEnable() override;
    void OnDisable() override;
};

// The fog of one side. It is worked out only while somebody shows it.
class FogOfWarTeam : public Component
{
public:
    static const FieldTable& Fields();

    int32_t team = 0;
    Vec2i resolution = {128, 128};
    float size = 64;
    FogPlane plane = FogPlane::XZ;
    float fadeTime = 0.4f;
    // Either lifts all fog: the whole map is open, or this team stands for "no fog".
    bool openView = false;
    bool closeFog = false;
    // Sees what the units of any team see.
    bool show = false;
    Vec2f newOffset;

    // The active one with that number, or none.
    static FogOfWarTeam* Find(int32_t team);

    bool HasFog() const { return !openView && !closeFog; }
    // Moves the window's centre.
    void SetOffset(Vec2f p);
    const FogDrawer& Drawer();
    // The fog as of this frame; its alpha is 255 where nothing is seen.
    Texture& Fog();

    void OnEnable() override;
    void OnDisable() override;

private:
    void Init();

    FogDrawer drawer;
    std::unique_ptr<Texture> texture;
    double drawnAt = -1; // scaled time
};

// Shades the picture with the fog of one team: one pass over everything that the camera has drawn, placed by
// where each pixel meets the fog's plane.
class FogOfWarVolume : public Renderer
{
public:
    static const FieldTable& Fields();

    int32_t team = 0;
    Color color = FromHex(0x2A2150, 0.55f);

    void Show(SceneView& view) override;
};
