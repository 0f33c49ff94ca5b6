#pragma once

#include "engine/tree/assets/Asset.h"

#include <cstdint>
#include <memory>
#include <vector>

// A sound as it was recorded. Its samples may be heard longer than the clip lives.
class AudioClip : public Asset
{
public:
    static constexpr AssetKind assetKind = AssetKind::Audio;

    struct Sound
    {
        int rate = 44100; // samples a second for each channel
        int channels = 1;
        std::vector<int16_t> samples; // of all channels in turn
    };

    explicit AudioClip(Sound sound) : sound(std::make_shared<const Sound>(std::move(sound))) {}

    // WAV with whole numbers of 8 or 16 bits, one or two channels.
    static Result<std::unique_ptr<Asset>> Read(std::string_view name, std::string_view bytes);

    float Seconds() const;
    const std::shared_ptr<const Sound>& GetSound() const { return sound; }

private:
    std::shared_ptr<const Sound> sound;
};
