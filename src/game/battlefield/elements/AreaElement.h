#pragma once

#include "game/battlefield/elements/DataElement.h"
#include "game/battlefield/elements/ElementCaster.h"

namespace Qel {
class DefaultEffect;
}

namespace Qel::MapData::Strategy {
class Area;
}

namespace Velkarn::Elements {

// A zone on the map. It always shows, and is its own skin, so its casts start at its cell.
class AreaElement : public DataElement, public ElementCaster
{
public:
    using Area = Qel::MapData::Strategy::Area;

    static const FieldTable& Fields();

    std::vector<Ref<Qel::DefaultEffect>> effects;

    const std::shared_ptr<Area>& Data() const { return data; }

    virtual void InitData(const std::shared_ptr<Area>& area) { data = area; }
    virtual void UpdateData(const std::shared_ptr<Area>& /*area*/, const UpdateResult& /*result*/) {}
    void OnMessage(const EventMessage& message) override;
    // These switch the effects only; `show` stays set.
    void Show() override;
    void Hide() override;

    float GetHeight() const override { return 0; }
    Qel::CastSkin* GetCastObject() const override;
    Qel::CastSkin* GetCastObject(int32_t /*member*/) const override { return GetCastObject(); }

protected:
    bool GetVisible(bool, bool, int32_t) const override { return true; }
    bool GetPanelVisible(bool, bool, bool, int32_t) const override { return false; }

private:
    // The element as a cast skin. It cannot be one itself, as BaseBody::GetSceneObject is final.
    class OwnSkin final : public Referable, public Qel::CastSkin
    {
    public:
        explicit OwnSkin(AreaElement& area) : area(area) {}

        float GetRadius() const override { return 0; }
        float GetHeight() const override { return 0; }
        void SetRotation(Quat rotation) override { area.SetRotation(rotation); }
        void SetPosition(Vec3f position) override { area.SetPosition(position); }
        Quat GetRotation() const override { return area.GetRotation(); }
        Vec3f GetPosition() const override { return area.GetPosition(); }
        void Show() override { area.Show(); }
        void Hide() override { area.Hide(); }
        std::string GetKey() const override { return "area"; }
        SceneObject* GetSceneObject() const override { return &area.Object(); }
        void LookAt(Vec3f) override {}
        void SetAngle(float) override {}
        SceneObject* GetOrigin(const Qel::Skill&) const override { return &area.Object(); }

    private:
        AreaElement& area;
    };

    std::shared_ptr<Area> data;
    mutable OwnSkin ownSkin{*this};
};

}
