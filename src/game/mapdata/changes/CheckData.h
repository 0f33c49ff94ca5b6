#pragma once

#include "game/mapdata/wire/BaseData.h"

namespace Qel::MapData {

// One test that the server makes on an object.
struct CheckContent : ListedData<CheckContent>
{
    CheckContent(MapData::CheckType type, std::string_view key, int32_t index, ::Value value);
    explicit CheckContent(const ::Value& form);
    ::Value Object() const override;

    MapData::CheckType CheckType;
    std::string Key;
    int32_t Index;
    ::Value Value;
};

struct CheckData;
// The groups are alternatives; within a group every test of every object must hold.
using CheckLists = std::vector<std::vector<CheckData>>;

// An object and its tests.
struct CheckData : ListedData<CheckData>
{
    CheckData(DataType type, Value id) : Data(type, std::move(id)) {}
    explicit CheckData(const Value& form);
    Value Object() const override;
    static Value TwoArray(const CheckLists& groups);

    BaseData Data;
    std::vector<CheckContent> Checks;
};

}
