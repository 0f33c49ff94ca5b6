#pragma once

#include "framework/attributes/Change.h"
#include "game/mapdata/wire/BaseData.h"
#include "game/rules/payloads/MessageEvent.h"

// The contents of object events. A receiver fills an empty one with DefineBaseType::Parse.
namespace Qel::MapData::Strategy {

// The first letter is the side that acts, the second the side that is changed. A is the task's first side.
enum class ChangeMode : uint8_t
{
    AA = 0,
    AB = 1,
    BA = 2,
    BB = 3
};

struct ChangeInfo
{
    ChangeInfo(Qel::Change change, ChangeMode mode) : Change(std::move(change)), Mode(mode) {}
    explicit ChangeInfo(const Value& form);
    Value Object() const;

    Qel::Change Change;
    ChangeMode Mode;
};

struct ChangeTarget
{
    ChangeTarget(BaseData target, std::vector<ChangeInfo> changes = {})
        : Target(std::move(target)), ChangeList(std::move(changes))
    {
    }
    explicit ChangeTarget(const Value& form);
    Value Object() const { return ValueArray{Target.Object(), Wire::Forms(ChangeList)}; }

    BaseData Target;
    std::vector<ChangeInfo> ChangeList;
};

// A message that the resolution of a skill fills.
class SkillContainer
{
public:
    virtual ~SkillContainer() = default;
    virtual int32_t GetSkill() const = 0;
    virtual void AddTarget(ChangeTarget target) = 0;
};

struct SkillMessage : DuplexData, SkillContainer
{
    Value Object() const override;
    void Parse(const Value& form) override;
    int32_t GetSkill() const override { return SkillId; }
    void AddTarget(ChangeTarget target) override { TargetList.push_back(std::move(target)); }

    Vec2i Center;
    int32_t SkillId = 0;
    std::vector<ChangeTarget> TargetList;
    std::vector<Vec2i> PositionList;
    int32_t DirectId = 0;
};

struct TouchMessage : DuplexData, SkillContainer
{
    Value Object() const override;
    void Parse(const Value& form) override;
    int32_t GetSkill() const override { return SkillId; }
    void AddTarget(ChangeTarget) override {}

    Vec2i Center;
    // The health that the struck party lacks; 0 for a reach.
    int32_t Number = 0;
    // These two are not sent.
    int32_t SkillId = 0;
    int32_t DirectId = 0;
};

struct BuffMessage : DuplexData
{
    Value Object() const override;
    void Parse(const Value& form) override;

    Vec2i Center;
    int32_t BuffId = 0;
    std::vector<ChangeInfo> ChangeList;
};

// A skill that is being readied.
struct ReadyMessage : DuplexData
{
    Value Object() const override;
    void Parse(const Value& form) override;

    Vec2i Center;
    int32_t SkillId = 0;
    int32_t DirectId = 0;
    std::vector<BaseData> TargetList;
    std::vector<Vec2i> PositionList;
};

struct DataChange
{
    DataChange() = default;
    explicit DataChange(const ::Value& form);
    ::Value Object() const { return ValueArray{Type, Key, Value}; }

    std::string Type;
    std::string Key;
    int32_t Value = 0;
};

struct DataChangeMessage : DuplexData
{
    Value Object() const override { return ValueArray{Wire::Forms(List)}; }
    void Parse(const Value& form) override { List = Wire::Records<DataChange>(form.At(0)); }

    std::vector<DataChange> List;
};

// Has no form: both calls throw std::logic_error.
struct BuildMessage : DuplexData
{
    Value Object() const override;
    void Parse(const Value& form) override;
};

}
