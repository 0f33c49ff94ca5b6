#pragma once

#include "engine/view/input/Input.h"
#include "framework/core/messages/SystemValue.h"
#include "framework/startup/scenes/MobileGameUISpace.h"
#include "screens/editor/BuildGridTerrain.h"

class FreeCamera;
class Label;

// The space of the map editor. It passes mouse, keys and the page's events on to the terrain.
class EmptySpace : public Qel::MobileGameUISpace, public Qel::BuildTerrain::Notice
{
public:
    // A palette.
    struct ItemList
    {
        static const FieldTable& Fields();

        std::string key;
        int32_t code = 0;
        std::string type;
        std::vector<Ref<Template>> list;
    };

    static const FieldTable& Fields();

    Ref<Qel::BuildGridTerrain> Terrain;
    Ref<FreeCamera> freeCamera;
    Ref<Label> text;
    Ref<Qel::NodeHelper> status;
    Ref<SceneObject> statusBox;
    std::vector<ItemList> map;
    std::string itemKey;
    Ref<SceneObject> currentBody;
    int32_t maxNode = 0;
    int32_t findDistance = 0;
    int32_t prohibitDistance = 0;
    int32_t random = 0;
    bool Hex = false;
    Ref<SceneObject> cursor;

    // The cell under the pointer, and its place in the world.
    Vec2i GetPoint() const;
    Vec3f GetRealPoint() const;
    void NeedConfirm() const;
    void Building() const;

    // These need a palette of items. The first spreads the current one evenly; each of the others makes 100
    // tries with all of them but the last: on inner blocks, or anywhere.
    void AutoPoint();
    void RandomCover() { PlaceRandomItems(true); }
    void RandomPoint() { PlaceRandomItems(false); }

    void TerrainInit(int32_t x, int32_t y) override;
    void OnLateUpdate() override;

protected:
    void InitBefore() override;
    void InitAfter() override;
    void ScreenMove(float x, float y) override;
    void ScreenSize(float size) override;

private:
    void BindModes();
    void BindMode(Qel::SystemValue event, std::string_view type, void (Qel::BuildTerrain::*enter)());
    void SetTemplate(const SceneObject* chosen);
    // Keys go through the page, so that it shows what they chose.
    void ChoosePalette(const ItemList& palette);
    void ChooseTemplate(size_t number) const;
    Vec2i CellAt(Vec2f pixel) const;
    // The current palette is one of items.
    bool HasItems() const;
    void PlaceRandomItems(bool onlyInner);

    // EmptySpaceInput.cpp
    void ReadCamera();
    static bool HasReleased();
    void ReadMouse(Vec2i cell, Vec2f before);
    void Press(Vec2i cell);
    void Release(Vec2i cell);
    void ReadKeys(Vec2i cell);

    // EmptySpaceExport.cpp
    void BindClosing();
    Task<> Export();
    // What became of the files. The last line is what became of the upload.
    void TellExported(const std::string& upload);
    // For some seconds: the key of a text, or lines.
    void Tell(const std::string& text);

    const ItemList* item = nullptr;
    std::optional<size_t> itemIndex;
    Ref<SceneObject> current; // the preview
    Vec2f lastMouse;
    Connection closing;
};
