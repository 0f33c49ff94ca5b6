#pragma once

#include "engine/base/maths/Vectors.h"
#include "framework/core/interfaces/GameServices.h"

#include <vector>

class BattleShow;

namespace Velkarn::Elements {
class UnitElement;
}

namespace Qel {

// Finds and keeps the encounters between squads.
class BattleService final : public SceneService<BattleService>
{
public:
    using UnitElement = Velkarn::Elements::UnitElement;

    // For a unit that has entered a cell: starts an encounter with the first unit of another side on its next
    // cells whose path crosses its own.
    void Check(UnitElement& unit);
    // In the order in which they began. They stay until their next update, whatever the caller does.
    std::vector<BattleShow*> GetBattle(const UnitElement& unit) const;
    void ShowBattle(UnitElement& a, UnitElement& b, Vec2i cell);
    void HideBattle(BattleShow& show);

    void OnInit() override {}
    void OnUpdate() override {}

private:
    bool IsBattling(const UnitElement& a, const UnitElement& b) const;

    std::vector<Ref<BattleShow>> shows;
};

}
