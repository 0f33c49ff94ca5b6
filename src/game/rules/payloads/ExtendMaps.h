#pragma once

#include "game/mapdata/wire/MapPath.h"

// What the strategy game adds to a map template.
namespace Qel::MapData::Strategy {

// A unit or a build that each player gets, by the key of its row.
struct TemplatePlace : ListedData<TemplatePlace>
{
    TemplatePlace(std::string_view key, Vec2i position) : Template(key), Position(position) {}
    Value Object() const override;

    std::string Template;
    Vec2i Position;
};
using TemplateUnit = TemplatePlace;
using TemplateBuild = TemplatePlace;

struct SingleExtendMap : SubmitData
{
    Value Object() const override { return ValueArray{Wire::Forms(UserUnits), Wire::Forms(UserBuilds)}; }

    std::vector<TemplateUnit> UserUnits;
    std::vector<TemplateBuild> UserBuilds;
};

struct PveExtendMap : SubmitData
{
    Value Object() const override;

    // Where the players start.
    std::vector<Vec2i> Users;
};

class ExtendMap : public SubmitData
{
public:
    // The slide is the range of the region, when it has one.
    void AddRegion(Vec2i position, std::optional<std::vector<Vec2i>> slide, int32_t identity);
    void AddBuild(Vec2i position, std::string_view key, int32_t identity);
    void AddNode(Vec2i position, std::string_view key, int32_t identity);

    Value Object() const override;

private:
    std::vector<DataDefineNode> regions;
    std::vector<DataDefineNode> builds;
    std::vector<DataDefineNode> resources;
    std::vector<RangeDefineNode> regionRanges;
};

struct AccountDefine : SubmitData
{
    static AccountDefine Base(uint8_t type);
    Value Object() const override { return ValueArray{Type}; }

    uint8_t Type = 0;
};

}
