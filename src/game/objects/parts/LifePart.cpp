/*
 * Keeps buffs in a fixed array of slots, where ing alone tells whether one runs; an ended slot
 * keeps its old buff until it is filled again. AddBuff and DeleteBuff work out a new stack height,
 * and OnUpdateStatus applies the difference and tells the listener. A repeating check ends or
 * ticks the slots and cancels itself once none runs. Visual effects are found by name, opened when
 * AddBuff fills a slot and closed by EndSlot.
 */
#include "game/objects/parts/LifePart.h"

#include "framework/core/texts/DateTools.h"
#include "game/objects/services/EngineService.h"
#include "game/objects/services/PooledComponent.h"

#include <algorithm>

namespace Qel {

const FieldTable& LifePart::Fields()
{
    static const FieldTable table = FieldTable::Of<LifePart>("LifePart");
    return table;
}

int32_t LifePart::SlotOf(const CoreObject* cast, int32_t buffId) const
{
    // ing has to be tested first: a slot that never ran may have no buff to read an id from.
    for (int32_t i = 0; i < statusLength; i++)
        if (const Status& slot = statusList[i];
            slot.ing && slot.buff->refInfo.id == buffId && slot.cast.Get() == cast)
            return i;
    return -1;
}

void LifePart::AddBuff(DataObject* cast, int32_t buffId, int32_t number, int32_t time)
{
    int32_t count = std::max(number, 1);
    int32_t index = SlotOf(cast, buffId);
    if (index >= 0)
    {
        Status& slot = statusList[index];
        // OnUpdateStatus takes the whole height, so a stacking buff adds what is there: 3 more on
        // 2 make 5. An endless buff adds 0 to its time, which stays -1.
        count += slot.buff->overlying ? slot.number : 0;
        slot.time += std::max(slot.buff->sustainedTime, 0);
    }
    else
    {
        index = statusLength - 1;
        while (index >= 0 && statusList[index].ing)
            index--;
        const auto buff = EngineService::single()->GetBuff(buffId);
        if (index < 0 || !buff)
            return;
        // A lastTime of 0 makes the first tick due at the next check, and -1 means no ticks. time
        // is the end, or -1 for endless.
        statusList[index] = {.lastTime = buff->intervalTime >= 1 ? 0 : -1,
                             .time = buff->sustainedTime >= 1 ? time + buff->sustainedTime : -1,
                             .buff = buff,
                             .cast = cast};
        // Opened before the status goes out, so that a listener that ends the buff at once finds
        // the effect to close.
        AddEffect(buff->effect);
    }
    OnUpdateStatus(index, count);
    OpenCheck();
}

void LifePart::AddBuffs(DataObject* cast, std::span<const int32_t> buffIds, int32_t time)
{
    for (const int32_t id : buffIds)
        AddBuff(cast, id, time);
}

int32_t LifePart::FindBuff(const Cast* cast, int32_t buffId) const
{
    const int32_t index = SlotOf(cast, buffId);
    return index < 0 ? 0 : statusList[index].number;
}

void LifePart::DeleteBuff(const Cast* cast, int32_t buffId, int32_t number)
{
    const int32_t index = SlotOf(cast, buffId);
    if (index < 0)
        return;
    if (const int32_t left = statusList[index].number - number; left > 0)
        OnUpdateStatus(index, left);
    else
        EndSlot(index);
}

void LifePart::UpdateStatus(int32_t index, const Status& status)
{
    // A peer may name a buff that this client does not know.
    if (!status.buff)
        return;
    // An index outside the array throws. ing is set whatever the copy says, and the check is
    // opened so that the status also runs out here.
    statusList.at(index) = status;
    statusList[index].ing = true;
    OpenCheck();
}

void LifePart::OnUpdateStatus(int32_t index, int32_t number)
{
    Status& slot = statusList.at(index);
    if (!slot.buff)
        return;
    const auto applications = [&](int32_t height) {
        return slot.buff->overlying ? height : std::min(height, 1);
    };
    // From height 1 to 3 a stacking buff applies 2 more and any other 0, as it counts once at any
    // height. From 3 to 0 they give -3 and -1.
    const int32_t before = applications(std::exchange(slot.number, std::max(number, 0)));
    const int32_t difference = applications(slot.number) - before;
    slot.ing = slot.number > 0;
    const DataObject* data = self->GetData();
    if (ObjectAttrInf* attr = data ? data->GetAttr() : nullptr; attr && difference != 0)
        slot.buff->attrEffect.Effect(*attr, difference);
    if (notice)
        notice->UpdateStatus(index, slot);
}

void LifePart::EndSlot(int32_t index)
{
    // The listener may fill the slot again.
    const auto buff = statusList[index].buff;
    OnUpdateStatus(index, 0);
    if (SwitchEffect* effect = FindEffect(buff->effect))
        effect->Close();
}

void LifePart::Clear()
{
    for (int32_t i = 0; i < statusLength; i++)
        if (statusList[i].ing)
            EndSlot(i);
    CancelCalls("CheckStatus");
}

void LifePart::OpenCheck()
{
    if (!HasCalls("CheckStatus"))
        CallRepeating("CheckStatus", 1, 1, [this] { CheckStatus(); });
}

void LifePart::CheckStatus()
{
    const int32_t now = DateTools::GetNowTime();
    for (int32_t i = 0; i < statusLength; i++)
    {
        Status& slot = statusList[i];
        if (!slot.ing)
            continue;
        // The end comes before a tick that is due as well. The comparison is strict: an end at
        // 1010 takes effect at the first check from 1011 on.
        if (slot.time != -1 && slot.time < now)
            EndSlot(i);
        else if (slot.lastTime != -1 && slot.lastTime <= now)
        {
            // First, since the tick may end this buff and put another one in its slot.
            slot.Next(now);
            const auto buff = slot.buff;
            self->OnBuff(slot.cast.Get(), *buff, slot.time);
        }
    }
    if (std::ranges::none_of(statusList, &Status::ing))
        CancelCalls("CheckStatus");
}

// Some effects go back to the pool when they are closed; those are no longer ours.
SwitchEffect* LifePart::FindEffect(const std::string& name) const
{
    const auto found = effectMap.find(name);
    return found != effectMap.end() && found->second.use.IsCurrent() ? found->second.effect.Get() : nullptr;
}

void LifePart::AddEffect(const std::string& name)
{
    // An entry whose effect went back to the pool is replaced here. If no effect can be made, the
    // buff runs without one.
    if (!name.empty() && !FindEffect(name))
        if (auto* made = PooledComponent<SwitchEffect>(ObjectService::single()->MakeEffect(name, &Object())))
            effectMap[name] = {made, PoolUse(&dynamic_cast<Component&>(*made).Object())};
    if (SwitchEffect* effect = FindEffect(name))
        effect->Open();
}

}
