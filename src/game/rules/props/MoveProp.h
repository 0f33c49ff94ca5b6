#pragma once

#include "game/rules/props/Prop.h"

namespace Qel::MapData::Strategy {

enum class BehaviorPattern : uint8_t
{
    Auto = 0,
    Attack = 1,
    Defense = 2
};

// How a unit moves.
class MoveProp final : public Prop
{
public:
    MoveProp() = default;
    explicit MoveProp(const Value& record) { Read(record, 12); }
    static void DefineField(FieldsDefine& fd);

    Vec2i Direction;
    // The stations of its way, and the cells to the next one.
    std::vector<Vec2i> Plan;
    uint8_t PlanIndex = 0;
    std::vector<Vec2i> Positions;
    int32_t Visible = 0;
    bool CanVisible = false;
    bool Ignore = false;
    std::optional<PositionInt> LastRegion;
    // Milliseconds for one cell.
    int32_t Speed = 0;
    int32_t SpeedChange = 0;
    bool Status = false;
    Strategy::BehaviorPattern BehaviorPattern = Strategy::BehaviorPattern::Auto;

private:
    PropFields Fields() const override;
};

// How a build or an item stands.
class FixProp final : public Prop
{
public:
    FixProp() = default;
    explicit FixProp(const Value& record) { Read(record, 4); }
    static void DefineField(FieldsDefine& fd);

    Vec2i Direction;
    // The cells it takes up; empty when the server names none.
    std::vector<Vec2i> Positions;
    uint8_t BuildMode = 0;
    uint8_t Obvious = 0;

private:
    PropFields Fields() const override;
};

}
