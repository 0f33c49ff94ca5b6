/*
 * Reads a WAV file from memory into 16-bit samples. Read walks the chunks behind the 12-byte
 * header, takes the form from "fmt " and returns at the first "data", which therefore has to come
 * later. Sizes and form are checked before samples are converted.
 */
#include "engine/view/audio/AudioClip.h"

#include "engine/base/text/Format.h"

namespace {

// Little-endian, as all of the format.
uint32_t Number(std::string_view bytes, size_t place, size_t length)
{
    uint32_t number = 0;
    for (size_t i = 0; i < length; i++)
        number |= uint32_t(uint8_t(bytes[place + i])) << (8 * i);
    return number;
}

Error Refuse(size_t place, std::string_view why)
{
    return {Format("byte {0}: {1}", place, why)};
}

// Read lets only 8 or 16 bits through. Eight-bit samples are unsigned around 128: 0 becomes
// -32768, 128 becomes 0 and 255 becomes 32512.
std::vector<int16_t> Samples(std::string_view data, uint32_t bits)
{
    std::vector<int16_t> samples(data.size() / (bits / 8));
    for (size_t i = 0; i < samples.size(); i++)
        samples[i] = bits == 16 ? int16_t(Number(data, i * 2, 2)) : int16_t((uint8_t(data[i]) - 128) * 256);
    return samples;
}

}

Result<std::unique_ptr<Asset>> AudioClip::Read(std::string_view, std::string_view bytes)
{
    if (bytes.size() < 12 || !bytes.starts_with("RIFF") || bytes.substr(8, 4) != "WAVE")
        return Refuse(0, "this is no WAV file");
    Sound sound;
    uint32_t bits = 0;
    for (size_t place = 12; place + 8 <= bytes.size();)
    {
        const std::string_view kind = bytes.substr(place, 4);
        const size_t length = Number(bytes, place + 4, 4);
        // The loop's condition guarantees eight bytes here, so the subtraction can't wrap below
        // zero.
        if (length > bytes.size() - place - 8)
            return Refuse(place, "the file ends too early");
        const std::string_view body = bytes.substr(place + 8, length);
        if (kind == "fmt " && length >= 16)
        {
            sound.channels = int(Number(body, 2, 2));
            sound.rate = int(Number(body, 4, 4));
            bits = Number(body, 14, 2);
            if (Number(body, 0, 2) != 1 || (bits != 8 && bits != 16) || sound.channels < 1 ||
                sound.channels > 2 || sound.rate < 1000 || sound.rate > 192000)
                return Refuse(place, "only whole numbers of 8 or 16 bits in one or two channels are read");
        }
        else if (kind == "data")
        {
            if (bits == 0)
                return Refuse(place, "the samples come before their form");
            sound.samples = Samples(body, bits);
            return std::unique_ptr<Asset>(std::make_unique<AudioClip>(std::move(sound)));
        }
        // Chunks start at even places: one of 5 bytes moves on by 8 + 5 + 1 = 14.
        place += 8 + length + length % 2;
    }
    return Refuse(bytes.size(), "there are no samples");
}

float AudioClip::Seconds() const
{
    // The samples of both channels are counted together: 88,200 in stereo at 44,100 last one
    // second.
    return float(sound->samples.size()) / float(sound->channels * sound->rate);
}
