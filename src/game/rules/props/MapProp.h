#pragma once

#include "game/mapdata/wire/Sustain.h"
#include "game/rules/props/Prop.h"

namespace Qel::MapData::Strategy {

struct ReadyMessage;

// Where an object stands, whose side it is on and what it is.
class MapProp final : public Prop
{
public:
    MapProp() = default;
    explicit MapProp(const Value& record) { Read(record, 11); }
    static void DefineField(FieldsDefine& fd);

    // Whether the state is there and has not ended.
    bool IsSustain() const;
    bool IsReady() const;
    int64_t ReadyTime() const { return Ready ? Ready->Time : 0; }
    // The skill that is being readied; none when there is no readable one.
    std::optional<Strategy::ReadyMessage> ReadyMessage() const;

    int32_t Identity = 0;
    std::string MapNoId;
    std::optional<PositionInt> Position;
    uint8_t Type = 0;
    // The key of its row in the design tables.
    std::string Key;
    // The running action, and the readied one. The states are replaced, never edited.
    std::shared_ptr<const SustainSingle> DoSustain;
    std::shared_ptr<const Sustain> Ready;
    uint8_t Source = 0;
    int32_t Group = 0;
    std::string Skin;
    std::shared_ptr<const MapData::Transmit> Transmit;

private:
    PropFields Fields() const override;
};

}
