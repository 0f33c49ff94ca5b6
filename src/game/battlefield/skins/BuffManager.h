#pragma once

#include "engine/tree/Component.h"
#include "game/rules/battle/BattleBuff.h"

class FieldTable;
class Json;

// Mirrors the buffs in force on a build or unit, for its skin and its panel. Does nothing outside Init and
// Clear.
class BuffManager : public Component
{
public:
    using BuffPtr = std::shared_ptr<const Qel::Buff>;
    using BattleBuff = Qel::MapData::Strategy::BattleBuff;
    using BuffInfo = Qel::MapData::Strategy::BuffInfo;

    // Must be Referable. A buff stays at the same address from its AddEffect to its RemoveEffect.
    class Notice
    {
    public:
        virtual ~Notice() = default;
        virtual void AddEffect(const Qel::Buff& buff) = 0;
        virtual void RemoveEffect(const Qel::Buff& buff) = 0;
    };

    static const FieldTable& Fields();

    // Announces every buff in force. Either may be none.
    void Init(const BattleBuff* battleBuff, Notice* effectNotice);
    void Refresh(const BattleBuff& battleBuff);
    void AddBuff(const BuffPtr& buff, const BuffInfo& info);
    void RemoveBuff(const Qel::Buff& buff);
    void Clear();
    // None for an unknown id.
    static BuffPtr GetBuff(int32_t id);

    // {"key": effect, "number"} for each buff with an effect.
    Json GetBuffList() const;
    // {"key": text} for each text that BuffSettings has for those effects.
    Json GetSimpleBuffList() const;

    // Removes one buff that has ended, and returns true then. After a sweep that found none it rests for a
    // second.
    bool Check();
    static bool CheckTime(const BuffInfo& info, int64_t current)
    {
        return info.Time != 0 && info.Time < current;
    }

private:
    struct Entry
    {
        BuffPtr buff;
        BuffInfo info;
    };

    std::vector<Entry> buffList;
    Ref<Notice> notice;
    double lastTime = 0;
    bool init = false;
};
