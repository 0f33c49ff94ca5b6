#include "engine/view/audio/AudioMixer.h"

#include "engine/base/json/Json.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float silent = -80;
constexpr float loudest = 5;
// The settings' range is so wide that half of it would be as good as silent. Here one of their decibels makes
// about half a decibel of sound, and the gain brings the usual settings to the loudness of other games.
constexpr float share = 0.45f;
constexpr float gain = 7.5f;

}

Result<std::unique_ptr<Asset>> AudioMixer::Read(std::string_view, std::string_view text)
{
    const auto file = Json::Parse(text);
    if (!file)
        return Error{file.ErrorText()};
    auto mixer = std::make_unique<AudioMixer>();
    const Json groups = (*file)["groups"];
    for (size_t i = 0; i < groups.Count(); i++)
        mixer->groups.push_back(groups.At(i).ToText());
    const Json floats = (*file)["floats"];
    for (size_t i = 0; i < floats.Count() && floats.IsObject(); i++)
    {
        mixer->floats.emplace_back(floats.NameAt(i), 0.0f);
        mixer->SetFloat(floats.NameAt(i), floats.At(i).ToFloat());
    }
    return std::unique_ptr<Asset>(std::move(mixer));
}

std::string AudioMixer::FindGroup(std::string_view name) const
{
    for (const std::string& group : groups)
        if (group.find(name) != std::string::npos)
            return group;
    return {};
}

bool AudioMixer::SetFloat(std::string_view name, float decibels)
{
    for (auto& [key, value] : floats)
        if (key == name)
        {
            value = std::clamp(decibels, silent, loudest);
            return true;
        }
    return false;
}

float AudioMixer::GetFloat(std::string_view name) const
{
    for (const auto& [key, value] : floats)
        if (key == name)
            return value;
    return 0;
}

float AudioMixer::GainOf(std::string_view group) const
{
    const float all = GetFloat("ALL"), own = GetFloat(group);
    return all <= silent || own <= silent ? 0 : std::pow(10.0f, ((all + own) * share + gain) / 20);
}
