/*
 * Collects additions to a map template and writes them as positional arrays. ExtendMap keeps each
 * list in the order of the Add calls, and Object packs every list separately.
 */
#include "game/rules/payloads/ExtendMaps.h"

#include "framework/client/logic/streams/SerializeInt.h"

namespace Qel::MapData::Strategy {

using Corvane::Logic::SerializeInt::Vector2Byte;

Value TemplatePlace::Object() const
{
    return ValueArray{Template, Vector2Byte(Position)};
}

Value PveExtendMap::Object() const
{
    return ValueArray{Vector2Byte(Users)};
}

void ExtendMap::AddRegion(Vec2i position, std::optional<std::vector<Vec2i>> slide, int32_t identity)
{
    regions.emplace_back(position, "region", identity);
    // Ranges are matched to regions by position, not by index: three regions of which one has a
    // slide give three entries and one.
    if (slide)
        regionRanges.emplace_back(position, *std::move(slide));
}

void ExtendMap::AddBuild(Vec2i position, std::string_view key, int32_t identity)
{
    builds.emplace_back(position, key, identity);
}

void ExtendMap::AddNode(Vec2i position, std::string_view key, int32_t identity)
{
    resources.emplace_back(position, key, identity);
}

Value ExtendMap::Object() const
{
    // The slot order is regions, builds, resources, ranges.
    return ValueArray{Wire::Pack(Wire::Forms(regions)), Wire::Pack(Wire::Forms(builds)),
                      Wire::Pack(Wire::Forms(resources)), Wire::Pack(Wire::Forms(regionRanges))};
}

AccountDefine AccountDefine::Base(uint8_t type)
{
    AccountDefine define;
    define.Type = type;
    return define;
}

}
