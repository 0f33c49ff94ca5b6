#pragma once

#include "game/battlefield/panels/ElementPanel.h"

namespace Velkarn::Elements {
class UnitElement;
}

// The number above a squad's leader.
class UnitPanel : public ElementPanel
{
public:
    static const FieldTable& Fields();

    Ref<Velkarn::Elements::UnitElement> unit;
    Ref<Qel::NodeHelper> tint;

    void Init(Velkarn::Elements::UnitElement& unitElement);
    std::string GetName() const override { return "Elements-Unit"; }
    void Refresh(const Camera& camera) override;
};
