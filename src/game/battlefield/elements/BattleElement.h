#pragma once

#include "game/battlefield/elements/CoreElement.h"
#include "game/battlefield/elements/ElementCaster.h"

class BuffManager;

namespace Velkarn::Elements {

// What builds and units share: they cast, are hit, carry buffs, and always show with their panel.
class BattleElement : public CoreElement,
                      public ElementCaster,
                      public virtual Qel::Life,
                      public Qel::SelectObject
{
public:
    static const FieldTable& Fields();

    // The panel's template is "Base/Overlay/Item/{panelKey}Build" or "...Unit".
    std::string panelKey;
    Ref<::BuffManager> BuffManager;
    // Casts on their way to it.
    int32_t signNum = 0;
    // While this is set, the end of its record only sets `destroy`.
    bool willDestroy = false;
    bool destroy = false;

    bool IsLive() const final { return exist; }
    void OnChange(Qel::Change&) override {}

    // The rules decide these, not the scene: they throw std::logic_error.
    void Birth() final { Unsupported(); }
    void Die() final { Unsupported(); }
    void OnSkill(Qel::DataObject*, const Qel::Skill&, float, int32_t) final { Unsupported(); }
    void OnBuff(Qel::DataObject*, const Qel::Buff&, int32_t) final { Unsupported(); }
    void OnMove(Qel::DataObject*, const Qel::Skill&, Vec3f) final { Unsupported(); }
    void OnChange(Qel::DataObject*, Qel::Change&) final { Unsupported(); }

protected:
    bool GetVisible(bool, bool, int32_t) const final { return true; }
    bool GetPanelVisible(bool, bool, bool, int32_t) const final { return true; }
    void OnInit() override;
    // A buff ends by its own time: the server says nothing then. An override calls this too.
    void Step() override;
    // On its plate.
    virtual void ShowBuffs() = 0;

private:
    [[noreturn]] static void Unsupported();
};

}
