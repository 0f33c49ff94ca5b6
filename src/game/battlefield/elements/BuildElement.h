#pragma once

#include "game/battlefield/elements/BattleElement.h"

class BuildPanel;
class BuildSkin;
class Json;
class ShowRange;

namespace Qel::MapData::Strategy {
class Account;
class Build;
}

namespace Velkarn::Elements {

// A building: its model by kind and level, its plate, a tower's ring, and its share of the owner's territory.
class BuildElement : public BattleElement
{
public:
    using Build = Qel::MapData::Strategy::Build;

    static const FieldTable& Fields();

    // Kept from its first opening on.
    Ref<BuildPanel> Panel;
    // Only towers have one.
    Ref<::ShowRange> ShowRange;
    // The record that it shows again when the present one goes.
    std::shared_ptr<Build> covered;

    const std::shared_ptr<Build>& Data() const { return data; }
    const std::shared_ptr<Build>& GetBuildData() const { return data; }
    // None if there is no template for its kind and level.
    ::BuildSkin* BuildSkin() const;
    Vec2i Offset() const;
    float range() const;
    // The attributes that its plate shows, as {"key", "value"} objects.
    Json GetValue() const;

    virtual void InitData(const std::shared_ptr<Build>& build);
    virtual void UpdateData(const std::shared_ptr<Build>& build, const UpdateResult& result);
    void OnMessage(const EventMessage& message) override;
    void RefreshSkin();
    void ClearSkin() override;
    void Show() override;
    void Hide() override;
    void Select() override;
    void Cancel() override;

    Value GetId() const override;
    float GetRadius() const override;
    float GetHeight() const override;
    SceneObject* GetHit(Qel::Cast* cast) override;
    SceneObject* GetHit(int32_t /*member*/, Qel::Cast* cast) override { return GetHit(cast); }
    void SignChange(Qel::Cast*, const Qel::Skill&, int32_t i) override { signNum += i; }
    Qel::CastSkin* GetCastObject() const override;
    Qel::CastSkin* GetCastObject(int32_t /*member*/) const override { return GetCastObject(); }

protected:
    // Turns the turret, if the skin has one, at once.
    void OnCast(Qel::BaseEngine& engine, const Qel::Skill& skill, const Direct* direct) override;
    void ShowPanel() override;
    void HidePanel() override;
    void ShowBuffs() override;
    void OnRecovery() override;

private:
    bool Trains() const;
    void RefreshTerritory();
    void LeaveTerritory();
    void RefreshRange();
    void ShowSide();
    // The player hears what he wins and what he loses, wherever he looks.
    void HearOwner();
    void ShowKind();
    void ShowHealth();
    void InitBuffs();

    std::shared_ptr<Build> data;
    Ref<::BuildSkin> buildSkin;
    bool isOwn = false;
    // The owner whose territory has the cell.
    std::shared_ptr<Qel::MapData::Strategy::Account> lastAccount;
};

}
