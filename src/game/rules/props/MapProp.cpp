/*
 * Declares and ties the fields of an object's place, side and type, and answers whether its
 * running or readied action still lasts. The times of both actions were turned into local ones
 * when they were read, so they can be compared with the current time directly.
 */
#include "game/rules/props/MapProp.h"

#include "game/mapdata/fields/FieldsDefine.h"
#include "game/mapdata/wire/TimeTools.h"
#include "game/rules/payloads/Messages.h"
#include "game/rules/props/PropFields.h"

namespace Qel::MapData::Strategy {

void MapProp::DefineField(FieldsDefine& fd)
{
    namespace K = DefineType;
    // The chess form goes without MapNoId and Position; the notice lists together follow the order
    // of the table below.
    fd.BindNotice({K::Identity, K::MapNoId, K::Position, K::Type, K::Key, K::DoSustain, K::ReadySustain,
                   K::Source, K::GroupId})
        .BindChess({K::Identity, K::Type, K::Key, K::DoSustain, K::ReadySustain, K::Source, K::GroupId})
        .BindNoticeOther({K::Skin, K::Transmit})
        .BindChessOther({K::Skin, K::Transmit});
}

PropFields MapProp::Fields() const
{
    using PropTable::Always, PropTable::Field;
    static constexpr PropField fields[] = {
        Field<&MapProp::Identity>(DefineType::Identity),
        Field<&MapProp::MapNoId>(DefineType::MapNoId),
        Field<&MapProp::Position>(DefineType::Position),
        Field<&MapProp::Type>(DefineType::Type),
        Field<&MapProp::Key>(DefineType::Key),
        Field<&MapProp::DoSustain, Always>(DefineType::DoSustain),
        Field<&MapProp::Ready, Always>(DefineType::ReadySustain),
        Field<&MapProp::Source>(DefineType::Source),
        Field<&MapProp::Group>(DefineType::GroupId),
        Field<&MapProp::Skin>(DefineType::Skin),
        Field<&MapProp::Transmit, Always>(DefineType::Transmit),
    };
    return fields;
}

bool MapProp::IsSustain() const
{
    // The end itself is outside: with a Time of 5000 the state holds at 4999 and is over at 5000.
    // A Time of 0 or less means no time and never holds.
    return DoSustain && DoSustain->Time > 0 && TimeTools::CurrentMill() < DoSustain->Time;
}

bool MapProp::IsReady() const
{
    // ReadyTime gives 0 when nothing is readied, so the first test covers the null pointer too.
    return ReadyTime() > 0 && TimeTools::CurrentMill() < ReadyTime();
}

std::optional<ReadyMessage> MapProp::ReadyMessage() const
{
    if (!Ready)
        return std::nullopt;
    try
    {
        // Qualified because inside the class the bare name means this method.
        Strategy::ReadyMessage message;
        DefineBaseType::Parse(message, Ready->Params.At(0));
        return message;
    }
    catch (const DataError&)
    {
        return std::nullopt;
    }
}

}
