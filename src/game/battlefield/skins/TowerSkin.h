/*
 * Declares the building skin whose head and gun can aim, and whose shots leave from the muzzle
 * instead of the building's root.
 */
#pragma once

#include "game/battlefield/skins/BuildSkin.h"

// A building with a turret.
class TowerSkin final : public BuildSkin
{
public:
    static const FieldTable& Fields();

    Ref<SceneObject> header;
    Ref<SceneObject> battery;
    Ref<SceneObject> muzzle;

    // Turns the head only; the building keeps its rotation.
    void LookAt(Vec3f position) override { Face(*header, position); }
    void SetAngle(float angle) override;
    SceneObject* GetOrigin(const Qel::Skill& /*skill*/) const override { return muzzle.Get(); }
    Vec3f GetForward() const override;
    void Look(Quat rotation) const;
    void CancelLook() const;
};
