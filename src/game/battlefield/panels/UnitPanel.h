#pragma once

#include "game/battlefield/panels/ElementPanel.h"

namespace Velkarn::Elements {
class UnitElement;
}
class UnitSkinItem;

// The plate above a squad's leader: its number, and the pennant of its owner, which points
// to the side where it goes.
class UnitPanel : public ElementPanel
{
public:
    static const FieldTable& Fields();

    Ref<Velkarn::Elements::UnitElement> unit;
    Ref<Qel::NodeHelper> tint;
    Ref<Qel::NodeHelper> owner;

    void Init(Velkarn::Elements::UnitElement& unitElement);
    void ShowSide() const;
    std::string GetName() const override { return "Elements-Unit"; }
    void Refresh(const Camera& camera) override;
    void Place() override;

private:
    void Turn();
    void ProjectLeader(const Camera& camera, const UnitSkinItem& leader);
};
