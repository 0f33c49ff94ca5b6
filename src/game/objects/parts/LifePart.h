#pragma once

#include "framework/attributes/definitions/Status.h"
#include "framework/core/interfaces/Effects.h"
#include "framework/core/interfaces/GameObjects.h"
#include "framework/shell/pool/PoolUse.h"
#include "game/objects/bases/BasePart.h"

#include <array>
#include <map>

namespace Qel {

// The running buffs of a living object: stacks them, applies their attribute effects, shows their visual
// effects and ticks them once a second. Each pair of buff and caster has one slot. Times are Unix seconds.
class LifePart : public BasePart
{
public:
    // Must be Referable.
    class Notice
    {
    public:
        virtual ~Notice() = default;

        virtual void UpdateStatus(int32_t index, const Status& status) = 0;
    };

    static constexpr int32_t statusLength = 20;
    // The data slot at which a control may synchronise its statuses.
    static constexpr int32_t statusIndex = 100;

    static const FieldTable& Fields();

    std::array<Status, statusLength> statusList;

    using BasePart::Init;
    void Init(Life& owner) { self = &owner; }
    void Set(Notice* listener) { notice = listener; }

    // A buff that is unknown or finds no free slot is dropped. One that runs already lasts longer.
    void AddBuff(DataObject* cast, int32_t buffId, int32_t time) { AddBuff(cast, buffId, 1, time); }
    void AddBuff(DataObject* cast, int32_t buffId, int32_t number, int32_t time);
    void AddBuffs(DataObject* cast, std::span<const int32_t> buffIds, int32_t time);
    // The height of the stack, or 0.
    int32_t FindBuff(const Cast* cast, int32_t buffId) const;
    void DeleteBuff(const Cast* cast, int32_t buffId, int32_t number);
    // Takes over the status of another client's copy, whose attributes come by themselves. Notifies nobody.
    void UpdateStatus(int32_t index, const Status& status);
    // Sets the height of a slot's stack and applies the difference; 0 ends it.
    void OnUpdateStatus(int32_t index, int32_t number);
    void Clear();

private:
    struct ShownEffect
    {
        Ref<SwitchEffect> effect;
        PoolUse use;
    };

    // -1 if it does not run.
    int32_t SlotOf(const CoreObject* cast, int32_t buffId) const;
    void EndSlot(int32_t index);
    void OpenCheck();
    void CheckStatus();
    SwitchEffect* FindEffect(const std::string& name) const;
    void AddEffect(const std::string& name);

    Ref<Life> self;
    Ref<Notice> notice;
    // Buffs with the same effect name share one.
    std::map<std::string, ShownEffect> effectMap;
};

}
