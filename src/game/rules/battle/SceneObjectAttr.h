#pragma once

#include "framework/attributes/ObjectAttr.h"
#include "game/rules/payloads/AttackObject.h"

#include <map>

namespace Qel::MapData {
class OperateBuilder;
}

// Which members of a squad take a change of health. Base walks them in order, and only a reviving mode
// includes the dead.
enum class ChangeHealthMode : uint8_t
{
    Base = 0,
    BaseWithRevive = 1,
    Random = 2,
    RandomWithRevive = 3
};

// One side of a battle: a snapshot with its attributes and buffs. It lives for one task, on one thread.
class SceneObjectAttr final : public Qel::AttrObject
{
public:
    using AttackObject = Qel::MapData::Strategy::AttackObject;
    using BuffInfo = Qel::MapData::Strategy::BuffInfo;

    // Applies changes to the side, and remembers them until they are written for the map server.
    //
    // A snapshot with members is a squad. Its changes of health go to the members, in the snapshot itself,
    // and its attribute "health" stays. The splits draw from generators seeded with the amounts, so they
    // repeat.
    class RuntimeContainer
    {
    public:
        struct Hit
        {
            int32_t member = 0;
            int32_t amount = 0;
        };
        using Salvos = std::vector<std::vector<Hit>>;
        struct MultiChange
        {
            int32_t total = 0;
            Salvos salvos;
        };

        explicit RuntimeContainer(SceneObjectAttr& side);

        int32_t Health() const { return side.objectAttr.Get(healthIndex); }
        int32_t Number() const { return static_cast<int32_t>(Members().size()); }
        int32_t AliveNumber() const;

        // By battle index.
        void Incr(int32_t index, int32_t v);
        void Change(int32_t index, int32_t v);

        // The part of a change that keeps the health between 0 and its maximum.
        int32_t FormatMax(int64_t value) const;
        // Values are negative for damage. Returns the bounded change.
        int32_t ChangeHealth(int32_t value, ChangeHealthMode mode);
        // `number` salvos of `times` hits each, every hit within a tenth of the value.
        MultiChange MultiChangeHealth(int32_t value, ChangeHealthMode mode, int32_t number, int32_t times);

        // Adds what has changed since the last call to the builder's open update.
        void GenerateBuilder(Qel::MapData::OperateBuilder& builder);

    private:
        const std::vector<int32_t>& Members() const { return side.data->Healths; }
        void InitHealth();
        std::vector<size_t> MembersThatTake(ChangeHealthMode mode) const;
        // How much more of a healing or of damage the member can take.
        int64_t Room(size_t member, bool heals) const;
        void ChangeMember(size_t member, int64_t change);
        void SplitOverSquad(int32_t all, ChangeHealthMode mode);
        void HitBody(int32_t value, MultiChange& result);
        void HitSquad(int32_t value, ChangeHealthMode mode, int32_t times, MultiChange& result);
        void WriteMembers(Qel::MapData::OperateBuilder& builder);

        SceneObjectAttr& side;
        const int32_t healthIndex;
        // Not yet written: the values that were set, the sums of the increments, and those of the members.
        Qel::ObjectBattleAttr changeAttr;
        Qel::ObjectBattleAttr incrAttr;
        std::vector<int32_t> memberChanges;
        std::vector<int32_t> allHealths;
    };

    // With the snapshot's attributes and the buffs that it fights with.
    explicit SceneObjectAttr(std::shared_ptr<AttackObject> snapshot);
    SceneObjectAttr(const SceneObjectAttr&) = delete;
    SceneObjectAttr& operator=(const SceneObjectAttr&) = delete;

    Qel::ObjectAttrInf* GetAttr() const override { return &objectAttr; }
    const std::shared_ptr<AttackObject>& Data() const { return data; }
    // The maximum; the present health is the Runtime's.
    int32_t Health() const;
    std::string ToString() const { return objectAttr.ToString(); }

    const std::vector<BuffInfo>& BuffInfos() const { return buffInfos; }
    bool IsOwner(const BuffInfo& info) const;
    void AddBuff(const BuffInfo& info);
    // Removes the entries of that buff, whoever owns them.
    void RemoveBuff(const BuffInfo& info);
    // These two know only the grouped buffs that came through AddBuff or stayed after a RemoveBuff.
    bool ContainsBuff(const Qel::Buff* buff) const;
    // Whether the buff may be taken: it is stronger than the one its group holds, or that one ends before
    // `time`.
    bool FilterBuff(const Qel::Buff* buff, int32_t time) const;
    std::vector<BuffInfo> FindByGroup(int32_t group) const;

private:
    void NoteGroup(const BuffInfo& info);

    const std::shared_ptr<AttackObject> data;
    mutable Qel::ObjectBattleAttr objectAttr;
    std::vector<BuffInfo> buffInfos;
    std::vector<int32_t> groupedBuffIds;
    std::map<int32_t, BuffInfo> strongestOfGroup;

public:
    RuntimeContainer Runtime{*this};
};
