/*
 * Plays a JSON list of notes into one sound and packs it as a WAV file of 16 bits and one channel.
 * PackNotes checks the time of each note before Play adds it to a shared buffer, in which notes
 * may overlap, and WriteWav turns the finished buffer into bytes. Nothing is added if a note lies
 * outside the allowed time.
 */
#include "engine/base/maths/Random.h"
#include "tools/packer/FileContext.h"
#include "tools/packer/Steps.h"

#include <algorithm>
#include <cmath>
#include <numbers>

// Sounds that are written as a list of notes, played here into a WAV file.
namespace {

constexpr uint32_t rate = 22050;
// Bounds the buffer to 60 * 22050 = 1323000 samples, or about 2.6 MB of WAV.
constexpr float mostSeconds = 60;

// The numbers are places in timbres and must also match those in NamesOf, so a new voice needs an
// entry in all three.
enum class Voice : uint8_t
{
    Wood,
    Drum,
    Pluck,
    Bell,
    Horn,
    Whoosh
};

std::span<const EnumName> NamesOf(Voice)
{
    static constexpr EnumName names[] = {{0, "Wood"}, {1, "Drum"}, {2, "Pluck"},
                                         {3, "Bell"}, {4, "Horn"}, {5, "Whoosh"}};
    return names;
}

struct Note
{
    static const FieldTable& Fields();

    Voice voice = Voice::Wood;
    float at = 0;
    float length = 0.1f;
    float pitch = 440;
    float volume = 0.5f;
};

const FieldTable& Note::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Note>("Note")
            .Add("voice", &Note::voice, "Wood, Drum, Pluck, Bell, Horn or Whoosh")
            .Add("at", &Note::at, "Seconds from the start of the sound")
            .Add("length", &Note::length, "Seconds until it has died away")
            .Add("pitch", &Note::pitch, "Swings a second; of a whoosh, how bright it gets")
            .Add("volume", &Note::volume, "0 to 1");
    return table;
}

struct Overtone
{
    double times; // of the pitch
    double share;
};

struct Timbre
{
    double rise; // the part of the note in which it swells
    double fall; // how fast it dies away; higher tones go faster
    double bend; // how much higher it begins
    // Entries left out are zero and add nothing to the sum.
    Overtone overtones[4];
};

// By voice. A whoosh is noise instead of tones.
constexpr Timbre timbres[] = {
    {0.01, 5, 0.05, {{1, 0.7}, {2.4, 0.22}, {3.9, 0.08}}},
    {0.01, 4, 0.6, {{1, 0.75}, {1.59, 0.17}, {2.14, 0.08}}},
    {0.01, 3, 0, {{1, 0.55}, {2, 0.25}, {3, 0.13}, {4, 0.07}}},
    {0.005, 3, 0, {{1, 0.6}, {2, 0.2}, {2.76, 0.2}}},
    {0.15, 0.3, -0.04, {{1, 0.45}, {2, 0.3}, {3, 0.17}, {4, 0.08}}},
    {0.7, 0, 0, {}},
};

void Play(const Note& note, std::vector<double>& sound)
{
    const Timbre& timbre = timbres[size_t(note.voice)];
    const size_t first = size_t(note.at * rate), count = size_t(note.length * rate);
    // Only ever grows, so a short note listed later does not cut off a longer one.
    sound.resize(std::max(sound.size(), first + count));
    // The same seed for each note, so that the same file gives the same bytes each time.
    SeededRandom random(1);
    double angle = 0, noise = 0;
    for (size_t i = 0; i < count; i++)
    {
        const double part = double(i) / double(count);
        const double step = 2 * std::numbers::pi * note.pitch / rate;
        // The angle is summed up step by step, so that the pitch can slide without a jump in the
        // wave. A drum starts at 1.6 times its pitch and is down to about 1.03 times after a
        // quarter of the note.
        angle += step * (1 + timbre.bend * std::exp(-12 * part));
        double sample = 0;
        for (const auto& [times, share] : timbre.overtones)
            sample += share * std::sin(angle * times) * std::exp(-timbre.fall * part * std::sqrt(times));
        // The noise moves a part of the way to a new random value at each sample. That part grows
        // through the note, which makes the sound brighter; the limit of 1 keeps it from
        // overshooting.
        if (note.voice == Voice::Whoosh)
            sample = noise += std::min(step * part, 1.0) * (random.Next(2001) / 1000.0 - 1 - noise);
        // From silence to silence: an edge would click.
        const double swell = std::min({part / timbre.rise, 1.0, (1 - part) / 0.3});
        sound[first + i] += sample * swell * note.volume;
    }
}

std::string WriteWav(const std::vector<double>& sound)
{
    // Lowest byte first, as WAV wants it: 22050 is 0x5622 and gives 22 56 00 00.
    const auto number = [](uint32_t value, size_t length) {
        std::string bytes;
        for (size_t i = 0; i < length; i++)
            bytes += char(value >> (8 * i));
        return bytes;
    };
    const auto chunk = [&](const char* kind, const std::string& body) {
        return kind + number(uint32_t(body.size()), 4) + body;
    };
    std::string samples;
    for (const double sample : sound)
        samples += number(uint32_t(std::lround(std::clamp(sample, -1.0, 1.0) * INT16_MAX)), 2);
    // Whole numbers, one channel, samples and bytes a second, bytes and bits a sample.
    const std::string form =
        number(1, 2) + number(1, 2) + number(rate, 4) + number(2 * rate, 4) + number(2, 2) + number(16, 2);
    return chunk("RIFF", "WAVE" + chunk("fmt ", form) + chunk("data", samples));
}

}

std::vector<const FieldTable*> NoteTables()
{
    return {&Note::Fields()};
}

void PackNotes(SourceFile& file)
{
    FileContext context(file);
    if (context.Document().IsMissing())
        return;
    std::vector<Note> notes;
    FieldCodec<std::vector<Note>>::Read(notes, context.Document(), context);
    std::vector<double> sound;
    for (const Note& note : notes)
    {
        // Must come before Play, which turns the times into unsigned counts.
        if (note.at < 0 || note.length < 0 || note.at + note.length > mostSeconds)
            return file.Mistake("a note must lie within the first minute");
        Play(note, sound);
    }
    file.Add(AssetKind::Audio, WriteWav(sound));
}
