/*
 * Finds the audio clip for an interface sound and names the sound types. The settings are loaded
 * at the first lookup and kept for the run.
 */
#include "framework/core/settings/SoundTools.h"

#include "framework/core/SettingsAsset.h"

namespace Qel {

std::span<const EnumName> NamesOf(SoundType)
{
    // Each number must equal the value of its enumerator in SoundType, which counts from 0 without
    // gaps. A sound put in the middle of the enum shifts all that follow, and their numbers here
    // with them.
    static constexpr EnumName names[] = {{0, "None"},    {1, "Click"},    {2, "Back"},   {3, "Switch"},
                                         {4, "Select"},  {5, "Page"},     {6, "Show"},   {7, "Hide"},
                                         {8, "Special"}, {9, "Finish"},   {10, "Event"}, {11, "Success"},
                                         {12, "Fail"},   {13, "TimeOut"}, {14, "Start"}, {15, "LevelUp"},
                                         {16, "Round"},  {17, "Clock"},   {18, "Cast"}};
    return names;
}

const FieldTable& SoundSettings::SoundItem::Fields()
{
    static const FieldTable table = FieldTable::Of<SoundItem>("SoundItem")
                                        .Add("key", &SoundItem::key, "When it is heard")
                                        .Add("value", &SoundItem::value, "The audio clip");
    return table;
}

const FieldTable& SoundSettings::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SoundSettings>("SoundSettings")
            .Add("SoundItems", &SoundSettings::SoundItems, "The sounds of the interface, each key once");
    return table;
}

SoundSettings SoundTools::LoadSettings()
{
    return LoadSettingsAsset<SoundSettings>();
}

std::string SoundTools::Get(SoundType key)
{
    static const SoundSettings settings = LoadSettings();
    // The list is searched in order, so the first entry for a sound wins and a sound without an
    // entry gives an empty name.
    for (const SoundSettings::SoundItem& item : settings.SoundItems)
        if (item.key == key)
            return item.value;
    return {};
}

}
