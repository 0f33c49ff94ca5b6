#pragma once

#include "engine/tree/assets/Asset.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

// Named groups of sources and the volumes that settings change. A group sounds as loud as the float of its
// own name and the float "ALL" say together.
class AudioMixer : public Asset
{
public:
    static constexpr AssetKind assetKind = AssetKind::Mixer;

    // {"groups": ["BGM", "EFF"], "floats": {"ALL": 0, "BGM": 0, "EFF": 0}}
    static Result<std::unique_ptr<Asset>> Read(std::string_view name, std::string_view text);

    // The first group whose name holds the text; empty when there is none.
    std::string FindGroup(std::string_view name) const;
    // In dB, -80 silent and up to 5. Whether there is such a float.
    bool SetFloat(std::string_view name, float decibels);
    float GetFloat(std::string_view name) const;
    // What a group's samples are multiplied with.
    float GainOf(std::string_view group) const;

private:
    std::vector<std::string> groups;
    std::vector<std::pair<std::string, float>> floats;
};
