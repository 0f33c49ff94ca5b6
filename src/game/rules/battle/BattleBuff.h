#pragma once

#include "game/mapdata/fields/UpdateResult.h"
#include "game/mapdata/wire/BaseData.h"

#include <functional>

namespace Qel {
class Buff;
}
namespace Qel::Corvane::Logic {
struct ExtendItem;
struct UpdateExtend;
}

// What a screen shows of a buff list.
struct BuffResult
{
    struct AttrStatus
    {
        std::string Key;
        int32_t Value = 0;
    };
    // A group of buffs, and the highest level among those that run.
    struct BuffStatus
    {
        std::string Key;
        int32_t Level = 0;
    };

    std::vector<AttrStatus> Attrs;
    std::vector<BuffStatus> Buffs;
    // When the first buff ends; 0 when none does.
    int32_t Time = 0;
};

namespace Qel::MapData::Strategy {

class AbilityProp;

// One buff on an object. Times are local Unix seconds.
struct BuffInfo
{
    BuffInfo() = default;
    // From [buff id, data type, id].
    explicit BuffInfo(const Value& form);

    bool IsValid(int64_t second) const { return Time == 0 || second < Time; }
    Value Object() const { return ValueArray{BuffId, DataType.Value(), Id, StartTime}; }

    int32_t BuffId = 0;
    // The owner: the object that cast or carries it.
    MapData::DataType DataType;
    Value Id;
    int32_t StartTime = 0;
    // The interval ticks counted so far.
    int32_t Number = 0;
    // Its end; 0 is never.
    int32_t Time = 0;
    // By the server, which removes only such entries: an innate buff stays.
    bool IsSent = false;
};

// The buffs of one object. After each change the effects of those that count are put on the attributes of the
// owning group, if there is one. Entries that cannot be read throw DataError and change nothing.
class BattleBuff
{
public:
    BattleBuff() = default;
    // From a list of [end time, packed entry], or nil.
    explicit BattleBuff(const Value& items);

    void Add(std::span<const BuffInfo> infos);
    void Append(const Corvane::Logic::UpdateExtend& data);
    // Removes all sent entries of that buff from that owner.
    void Remove(const Corvane::Logic::UpdateExtend& data);
    // Removes the sent entries that end by the server's second No, and the permanent ones.
    void BatchRemove(const Corvane::Logic::UpdateExtend& data);
    void Reset(std::span<const Corvane::Logic::ExtendItem> items);
    // Works out again which entries count.
    void Update();

    // Drops the entries that have ended. Only when there were any, it runs the buffs whose interval has
    // passed and returns a change set that names the extension.
    std::optional<UpdateResult> Refresh(std::string_view extend,
                                        const std::function<void(const Buff&)>& execute);

    // The entries that count now, one for each buff.
    std::vector<BuffInfo> Current() const;
    std::optional<BuffInfo> Find(int32_t buffId) const;

    // Permanent entries owned by the object.
    static BuffInfo MakeBuff(int32_t buffId, const DefineData& data);
    static std::vector<BuffInfo> MakeBuff(std::span<const int32_t> buffIds, const DefineData& data);
    // The packed form.
    static Value GenerateBuff(const BuffInfo& info) { return Wire::Pack(info.Object()); }
    static Value GenerateBuff(int32_t buffId, const DefineData& data)
    {
        return GenerateBuff(MakeBuff(buffId, data));
    }
    static Value GenerateBuff(std::span<const int32_t> buffIds, const DefineData& data);
    // From the server's packed entry and its end by the server's clock.
    static BuffInfo ParseBuff(const Value& value, int32_t time);
    static int32_t ParseBuff(const Value& value) { return ParseBuff(value, 0).BuffId; }
    // Null for an unknown id.
    static std::vector<std::shared_ptr<const Buff>> ListBuff(std::span<const int32_t> buffIds);
    // The buffs an object fights with: all without a group, then the strongest of each group.
    static std::vector<BuffInfo> DistinctBuff(const DefineData& data, std::span<const int32_t> buffIds,
                                              const BattleBuff& buffs);
    static BuffResult GetBattleBuff(const BattleBuff& battleBuff, std::span<const std::string> targetAttr,
                                    std::span<const std::string> targetBuff);

    // All entries in their order, also repeated and ended ones.
    std::vector<BuffInfo> List;
    // Set by every change; the reader clears it.
    bool Change = false;

private:
    friend AbilityProp;

    std::vector<BuffInfo> valid;
    AbilityProp* owner = nullptr;
};

}
