/*
 * Models one map cell, made either from its coordinates alone or from a three-slot record. Its
 * cell serves as id and as position, and the position does not follow moves.
 */
#pragma once

#include "game/rules/things/DataRender.h"

namespace Qel::MapData::Strategy {

// A cell of the map as an object.
class Node final : public DataRender
{
public:
    explicit Node(Vec2i cell)
    {
        NodeProp.Id = cell;
        // Both must be set: GetId answers from the id, but Object() from the position.
        MapProp.Position = PositionInt::FromVector(cell);
    }
    explicit Node(const Value& record) { Read(record); }

    // Reads the other's last record.
    void CopyFrom(const Node& other) { Read(other.LastRecord()); }

    Value GetId() const override { return NodeProp.Id; }
    Value Object() const override
    {
        // Names the node by its position, where the base would use GetId.
        return ValueArray{DefineType::NodeByte, PositionInt::Object(MapProp.Position)};
    }
    const FieldsDefine& GetFieldDefine() const override { return DefineType::NodeField(); }
    // Ignores the move, so that the position stays in step with the id.
    void MovePosition(Vec2i) override {}

    Strategy::NodeProp NodeProp;

private:
    void Read(const Value& record)
    {
        const auto slots = KeepRecord(record, 3);
        NodeProp = Strategy::NodeProp(slots[0]);
        MapProp = Strategy::MapProp(slots[1]);
        SyncProp = Strategy::SyncProp(slots[2]);
    }
    const OwnerProp& Owners() const override { return NodeProp; }
    UpdateProp* FindProp(std::string_view propType) override
    {
        return propType == DefineType::NodePropType ? &NodeProp : DataRender::FindProp(propType);
    }
};

}
