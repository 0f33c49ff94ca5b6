/*
 * Aims a turret in two separate parts: the head turns and the gun pitches. LookAt, Look and
 * CancelLook move the head, SetAngle the gun, and both parts must be set in content.
 */
#include "game/battlefield/skins/TowerSkin.h"

#include "engine/tree/SceneObject.h"

const FieldTable& TowerSkin::Fields()
{
    static const FieldTable table = FieldTable::Of<TowerSkin>("TowerSkin")
                                        .Base<BuildSkin>()
                                        .Add("header", &TowerSkin::header, "The head, which turns")
                                        .Add("battery", &TowerSkin::battery, "The gun, which pitches")
                                        .Add("muzzle", &TowerSkin::muzzle, "Where shots leave");
    return table;
}

void TowerSkin::SetAngle(float angle)
{
    // Replaces the whole local rotation, so the angle is absolute and does not add up.
    battery->SetLocalRotation(FromEuler({angle, 0, 0}));
}

Vec3f TowerSkin::GetForward() const
{
    // Follows the head, not the building, and leaves out the gun's pitch.
    return header->Rotation() * Vec3f{0, 0, 1};
}

void TowerSkin::Look(Quat rotation) const
{
    header->SetRotation(rotation);
}

void TowerSkin::CancelLook() const
{
    // Local, unlike Look, so the head comes to rest relative to its parent.
    header->SetLocalRotation({});
}
