/*
 * Serves the lists of screen choices by type and index, and splits the name of a size into its two
 * numbers. GetName, GetValue and GetCount all go through ItemsOf, which loads the settings once
 * and picks the list, so an index means the same entry in each of them.
 */
#include "framework/core/settings/ScreenTools.h"

#include "framework/core/SettingsAsset.h"
#include "framework/core/texts/StringTools.h"

#include <algorithm>

namespace Qel {

const FieldTable& ScreenSettings::Item::Fields()
{
    static const FieldTable table = FieldTable::Of<Item>("Item")
                                        .Add("name", &Item::name, "What players read; a size as 1280x720")
                                        .Add("value", &Item::value, "What is set");
    return table;
}

const FieldTable& ScreenSettings::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ScreenSettings>("ScreenSettings")
            .Add("FullItems", &ScreenSettings::FullItems, "Window 0 and full screen 1")
            .Add("SizeItems", &ScreenSettings::SizeItems, "Window sizes; the first is the one at the start")
            .Add("QualityItems", &ScreenSettings::QualityItems, "Quality levels")
            .Add("ResolutionItems", &ScreenSettings::ResolutionItems,
                 "Percent of the screen's own resolution")
            .Add("FrameRateItems", &ScreenSettings::FrameRateItems, "Frames per second");
    return table;
}

namespace ScreenTools {

static const std::vector<ScreenSettings::Item>& ItemsOf(Type type)
{
    static const ScreenSettings setting = LoadSettings();
    // Returned for a number that is no enumerator, so that callers still get a valid reference and
    // a count of 0.
    static const std::vector<ScreenSettings::Item> none;
    switch (type)
    {
    case Type::Full:
        return setting.FullItems;
    case Type::Size:
        return setting.SizeItems;
    case Type::Quality:
        return setting.QualityItems;
    case Type::Resolution:
        return setting.ResolutionItems;
    case Type::FrameRate:
        return setting.FrameRateItems;
    }
    return none;
}

ScreenSettings LoadSettings()
{
    return LoadSettingsAsset<ScreenSettings>();
}

std::string GetName(Type type, int32_t index)
{
    // The range is checked before the index becomes a size_t, where -1 would turn into a huge
    // number.
    return index >= 0 && index < GetCount(type) ? ItemsOf(type)[size_t(index)].name : std::string();
}

int32_t GetValue(Type type, int32_t index)
{
    return index >= 0 && index < GetCount(type) ? ItemsOf(type)[size_t(index)].value : 0;
}

int32_t GetCount(Type type)
{
    return int32_t(ItemsOf(type).size());
}

Vec2i ParseSize(std::string_view name)
{
    // For "1280x720" the cross is at 4, which gives "1280" and "720". Without an x, find returns
    // npos; the limit makes it the length, so that adding 1 below cannot wrap round to 0. The
    // second limit keeps substr from starting past the end, and the second part is then empty.
    const size_t cross = std::min(name.find('x'), name.size());
    return {StringTools::ToInt(name.substr(0, cross)),
            StringTools::ToInt(name.substr(std::min(cross + 1, name.size())))};
}

}

}
