#pragma once

#include "game/mapdata/builders/MapBuilder.h"
#include "game/rules/payloads/ExtendMaps.h"
#include "game/rules/props/DefineType.h"

namespace Qel::MapData::Strategy {

// What a player starts with on a map of their own.
class SingleMapBuilder
{
public:
    SingleMapBuilder& AddUserUnit(std::string_view key, Vec2i position)
    {
        data.UserUnits.emplace_back(key, position);
        return *this;
    }
    SingleMapBuilder& AddUserBuild(std::string_view key, Vec2i position)
    {
        data.UserBuilds.emplace_back(key, position);
        return *this;
    }
    const SingleExtendMap& Data() const { return data; }

private:
    SingleExtendMap data;
};

// Where the players start on a map that they share against the computer.
class PveMapBuilder
{
public:
    PveMapBuilder& AddUser(Vec2i position)
    {
        data.Users.push_back(position);
        return *this;
    }
    const PveExtendMap& Data() const { return data; }

private:
    PveExtendMap data;
};

// Places the objects of the strategy game in a map template, by the keys of their rows.
class MapWrap
{
public:
    static MapWrap Get() { return {}; }
    MapBuilder& Builder() { return builder; }

    MapWrap& AddBuild(std::string_view key, Vec2i position) { return Add(DefineType::Build, key, position); }
    MapWrap& AddUnit(std::string_view key, Vec2i position) { return Add(DefineType::Unit, key, position); }
    MapWrap& AddArea(std::string_view key, Vec2i position) { return Add(DefineType::Area, key, position); }
    MapWrap& AddNode(std::string_view key, Vec2i position) { return Add(DefineType::Node, key, position); }

    // Each call begins anew.
    SingleMapBuilder& Single() { return single = {}; }
    PveMapBuilder& Pve() { return pve = {}; }

private:
    MapWrap& Add(DataType type, std::string_view key, Vec2i position)
    {
        builder.AddDefineNode({type.Value(), std::string(key), PositionInt::FromVector(position)});
        return *this;
    }

    MapBuilder builder;
    SingleMapBuilder single;
    PveMapBuilder pve;
};

}
