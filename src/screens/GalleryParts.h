#pragma once

#include "engine/tree/SceneObject.h"
#include "engine/tree/entities/Entity.h"
#include "framework/core/interfaces/GameObjects.h"
#include "framework/ui/media/EntitySender.h"
#include "framework/ui/routing/DataHelper.h"

class Camera;
class Label;
class MiniMap;
class MiniMapItem;
class RawImage;

namespace Qel {
class OverlayItem;
}

// What the Gallery needs in place of a game: some widgets show only what code gives them.

// The least element that an overlay item and a mini-map marker can follow. It also ticks their services.
class GalleryWalker final : public Component, public Qel::Element, public IReceiveEntity
{
public:
    static const FieldTable& Fields();

    // Plays a text from the template "Base/Overlay/Text/" + type on its plate.
    void Say(const std::string& type, const std::string& text);

    void OnStart() override;
    void OnLateUpdate() override;
    void SetReceivedEntity(Entity received) override { entity = received; }

    bool IsAuto() const override { return true; }
    bool IsExist() const override { return true; }
    bool IsDebug() const override { return false; }
    int32_t GetIndex() const override { return 0; }
    Value GetId() const override { return {}; }
    Entity GetEntity() const override { return entity; }
    std::string GetName() const override { return Object().Name(); }
    float GetRadius() const override { return 0; }
    float GetHeight() const override { return 0; }
    Vec3f GetPosition() const override { return Object().Position(); }
    Quat GetRotation() const override { return Object().Rotation(); }
    void SetPosition(Vec3f position) override { Object().SetPosition(position); }
    void SetRotation(Quat rotation) override { Object().SetRotation(rotation); }
    void UpdatePosition(Vec3f position) override { SetPosition(position); }
    void UpdateRotation(Quat rotation) override { SetRotation(rotation); }
    SceneObject* GetSceneObject() const override { return &Object(); }
    Qel::DataObject* GetData() const override { return nullptr; }
    int32_t GetTotal() const override { return 1; }
    int32_t GetNumber() const override { return 1; }
    Qel::Skin* GetObject() const override { return nullptr; }
    Qel::Skin* GetObject(int32_t /*member*/) const override { return nullptr; }
    void Recovery() override { Hide(); }
    void Show() override { Object().SetActive(true); }
    void Hide() override { Object().SetActive(false); }
    void Log(const std::string& /*key*/) override {}

private:
    Ref<Camera> camera;
    Ref<SceneObject> overlays;
    Ref<MiniMap> map;

    Entity entity;
    Ref<Qel::OverlayItem> plate;
};

// Moves a piece by what the screen handle and the screen rocker publish, publishes a picture, and shows what
// a DataHelper hands to it.
class GalleryBoard final : public Component, public Qel::DataHelper::Notice
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

    void SetData(std::string_view text) override;
    void SetData(int32_t value) override { SetData(Json(value)); }
    void SetData(bool value) override { SetData(Json(value)); }
    void SetData(float value) override { SetData(Json(value)); }
    void SetData(const Json& object) override { SetData(std::string_view(object.ToText())); }
    void SetData(const JsonArray& /*array*/) override {}

private:
    Ref<SceneObject> piece;
    Ref<RawImage> picture;
    Ref<Label> heard;
};
