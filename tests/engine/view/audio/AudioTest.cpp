/*
 * Checks how WAV clips are read, how voices are mixed, how mixer groups set the volume, and how
 * sounds play with and without a device. Clips come from bytes that Python wrote or from samples
 * made in memory. AudioOutput::Start turns a clip into a voice; then Mix yields interleaved stereo
 * floats, or Update moves time on while no device is open. That output is shared by the whole
 * process, so the fixture stops its voices and clears its list of played clips before each test.
 */
#include "engine/base/files/Files.h"
#include "engine/view/audio/AudioSource.h"
#include "tests/engine/tree/Recorder.h"
#include "tests/support/Fuzz.h"
#include "tests/support/TestFolder.h"

#include <SDL2/SDL.h>

#include <cmath>

namespace {

// Python's own writer of the format.
std::string WriteWav(int channels, int bytesEach, int rate, const std::string& samples)
{
    // The samples are Python source for a list of byte values, such as "0,128". A failed run is
    // noted with EXPECT, since ASSERT cannot be used in a function that returns a value.
    const TestFolder folder;
    const std::string file = folder / "a.wav";
    const std::string command = "python3 -c \"import wave; w = wave.open('" + file +
                                "', 'wb'); w.setnchannels(" + std::to_string(channels) +
                                "); w.setsampwidth(" + std::to_string(bytesEach) + "); w.setframerate(" +
                                std::to_string(rate) + "); w.writeframes(bytes([" + samples + "]))\"";
    EXPECT_EQ(std::system(command.c_str()), 0);
    const auto bytes = Files::Read(file);
    return bytes ? *bytes : "";
}

// Every sample has the same level, so a mix can be checked without regard to position: 16384 of
// 32768 is heard as 0.5.
std::unique_ptr<AudioClip> Tone(float seconds, int16_t level = 16384)
{
    auto clip = std::make_unique<AudioClip>(
        AudioClip::Sound{44100, 1, std::vector<int16_t>(size_t(seconds * 44100), level)});
    clip->SetName("tone");
    return clip;
}

std::unique_ptr<AudioMixer> Mixer()
{
    // Read hands back a pointer to the general asset type; release and the cast move its ownership
    // into a pointer of the exact type.
    auto mixer = AudioMixer::Read(
        "", R"({"groups": ["Master", "BGM", "EFF"], "floats": {"ALL": 0, "BGM": 0, "EFF": -6}})");
    return std::unique_ptr<AudioMixer>(static_cast<AudioMixer*>((*mixer).release()));
}

class AudioTest : public TreeTest
{
protected:
    void SetUp() override
    {
        TreeTest::SetUp();
        AudioOutput::StopAll();
        AudioOutput::ForgetPlayed();
    }
};

}

TEST_F(AudioTest, ReadsWhatAnotherProgramWrote)
{
    // Sixteen-bit samples are little-endian: 0,128 is -32768 and 255,127 is 32767. Four samples in
    // two channels make two moments, hence 2 / 22050 seconds.
    const std::string wav = WriteWav(2, 2, 22050, "0,128, 255,127, 1,0, 0,0");
    const auto asset = AudioClip::Read("a", wav);
    ASSERT_TRUE(asset) << asset.ErrorText();
    const auto& clip = static_cast<const AudioClip&>(**asset);
    EXPECT_THAT(clip.GetSound()->samples, testing::ElementsAre(-32768, 32767, 1, 0));
    EXPECT_NEAR(clip.Seconds(), 2.0f / 22050, 1e-7f);

    // Eight-bit samples are unsigned with their middle at 128, so 255 becomes (255 - 128) * 256 =
    // 32512.
    const auto small = AudioClip::Read("b", WriteWav(1, 1, 8000, "0,128,255"));
    ASSERT_TRUE(small) << small.ErrorText();
    EXPECT_THAT(static_cast<const AudioClip&>(**small).GetSound()->samples,
                testing::ElementsAre(-32768, 0, 32512));

    EXPECT_FALSE(AudioClip::Read("c", WriteWav(1, 3, 8000, "0,0,0")));
    Fuzz(wav, 3000, [](const std::string& bytes) { (void)AudioClip::Read("damaged", bytes); });
}

TEST_F(AudioTest, MixesWhatSoundsAtItsOwnRateAndVolume)
{
    // At half the output's rate, this clip is stretched to 0, 0.25, 0.5, 0.25, 0 by blending
    // neighbours. The tone adds 8192 / 32768 * 2 = 0.5 throughout, which gives the expected values
    // below.
    const AudioClip half({22050, 1, {0, 16384, 0}});
    const auto tone = Tone(1, 8192);
    AudioOutput::Start(half, 1, false);
    const auto loop = AudioOutput::Start(*tone, 2, true);
    float mixed[16];
    AudioOutput::Mix(mixed);
    const float expected[] = {0.5f, 0.75f, 1, 0.75f, 0.5f, 0.5f, 0.5f, 0.5f};
    for (int i = 0; i < 8; i++)
    {
        EXPECT_NEAR(mixed[i * 2], expected[i], 1e-4f) << i;
        EXPECT_EQ(mixed[i * 2], mixed[i * 2 + 1]);
    }
    // The voice counts as stopped at once but still fades out in the mix. With steps of at most
    // 0.01, falling from 0.5 to 0 takes at least 50 moments.
    AudioOutput::Stop(loop);
    EXPECT_FALSE(AudioOutput::IsPlaying(loop));
    std::vector<float> rest(2000);
    AudioOutput::Mix(rest);
    for (size_t i = 2; i < rest.size(); i++)
        ASSERT_NEAR(rest[i], rest[i - 2], 0.01f) << "an edge would click";
    EXPECT_NEAR(rest.front(), 0.5f, 0.01f);
    EXPECT_EQ(rest.back(), 0);
}

TEST_F(AudioTest, WithoutADeviceSoundsRunOutAndAreListed)
{
    const auto tone = Tone(0.5f);
    const auto mixer = Mixer();
    auto* source = SceneObject::New("radio")->Add<AudioSource>();
    source->Play();
    EXPECT_FALSE(source->IsPlaying()) << "a missing clip is silent";
    source->clip = tone.get();
    source->mixer = mixer.get();
    source->group = mixer->FindGroup("EFF");
    source->volume = 0.5f;
    source->Play();
    source->PlayOnce(tone.get());
    source->PlayAt(tone.get(), {1, 2, 3});
    ASSERT_EQ(AudioOutput::PlayedClips().size(), 3u);
    EXPECT_EQ(AudioOutput::PlayedClips()[0].clip, "tone");
    for (const AudioOutput::Played& played : AudioOutput::PlayedClips())
        EXPECT_NEAR(played.gain, 0.5f * mixer->GainOf("EFF"), 1e-5f);

    // Counted after PlayAt, so the temporary source is included and must be missing at the end.
    const size_t objects = ObjectTree::Get().Roots().size();
    AudioOutput::Update(0.4f);
    EXPECT_TRUE(source->IsPlaying());
    // Together 0.6 s have passed, more than the 0.5 s of the tone.
    AudioOutput::Update(0.2f);
    EXPECT_FALSE(source->IsPlaying());
    ObjectTree::Get().StartNew();
    ObjectTree::Get().LateUpdate();
    ObjectTree::Get().EndFrame();
    EXPECT_EQ(ObjectTree::Get().Roots().size(), objects - 1) << "the temporary source leaves";
}

TEST_F(AudioTest, TooLoudAMixIsTurnedDownAndKeepsItsForm)
{
    // Two tones of the same form, each as loud as can be.
    AudioClip::Sound wave{44100, 1, std::vector<int16_t>(44100)};
    for (size_t i = 0; i < wave.samples.size(); i++)
        wave.samples[i] = int16_t(32767 * std::sin(double(i) * 0.05));
    const AudioClip clip(wave);
    AudioOutput::Start(clip, 1, false);
    AudioOutput::Start(clip, 1, false);
    std::vector<float> mixed(40000);
    // The two voices add up to a peak near 2. Cutting that off at 1 would keep the value constant
    // for about two thirds of the time, roughly 10000 of the 15000 moments compared below, so a
    // small count of equal neighbours shows that the wave was scaled instead.
    AudioOutput::Mix(mixed);
    int flat = 0;
    for (size_t i = 10000; i < mixed.size(); i += 2)
    {
        ASSERT_LE(std::abs(mixed[i]), 1);
        flat += mixed[i] == mixed[i - 2];
    }
    EXPECT_LT(flat, 10) << "cut off";
}

TEST_F(AudioTest, OfOneClipThreeSoundAtMostAndTheNewestIsHeard)
{
    const auto tone = Tone(1), other = Tone(1);
    std::vector<AudioOutput::Voice> voices;
    for (int i = 0; i < 5; i++)
        voices.push_back(AudioOutput::Start(*tone, 0.1f, false));
    // The limit counts voices of one clip object: this clip has the same samples as the first but
    // does not push out its voices.
    const auto another = AudioOutput::Start(*other, 0.1f, false);
    std::vector<bool> playing;
    for (const AudioOutput::Voice voice : voices)
        playing.push_back(AudioOutput::IsPlaying(voice));
    EXPECT_THAT(playing, testing::ElementsAre(false, false, true, true, true));
    EXPECT_TRUE(AudioOutput::IsPlaying(another));
}

TEST_F(AudioTest, MixersKeepToTheirRange)
{
    const auto mixer = Mixer();
    EXPECT_EQ(mixer->FindGroup("none"), "");
    EXPECT_FALSE(mixer->SetFloat("none", 1));
    // A value above the range is accepted and held at 5.
    EXPECT_TRUE(mixer->SetFloat("BGM", 40));
    EXPECT_EQ(mixer->GetFloat("BGM"), 5);
    // Ten of its decibels make about five of sound.
    const float loud = mixer->GainOf("BGM");
    mixer->SetFloat("BGM", -5);
    EXPECT_NEAR(20 * std::log10(loud / mixer->GainOf("BGM")), 5, 1);
    // BGM itself is still at -5; ALL alone silences it.
    mixer->SetFloat("ALL", -80);
    EXPECT_EQ(mixer->GainOf("BGM"), 0);
}

TEST_F(AudioTest, ADeviceThatComesLaterIsTaken)
{
    const TestFolder folder;
    setenv("SDL_AUDIODRIVER", "disk", 1);
    // SDL's disk driver writes the sound to a file. The folder "none" does not exist, so opening
    // fails.
    setenv("SDL_DISKAUDIOFILE", (folder / "none/a.raw").c_str(), 1);
    EXPECT_FALSE(AudioOutput::OpenDevice());
    AudioOutput::Update(0.1f);
    setenv("SDL_DISKAUDIOFILE", (folder / "a.raw").c_str(), 1);
    SDL_Event event = {};
    event.type = SDL_AUDIODEVICEADDED;
    SDL_PushEvent(&event);
    AudioOutput::Update(0.1f);
    // The file is filled from SDL's audio thread, so the test has to wait. file_size throws if
    // there is no file, so Update must have opened the device by now.
    while (std::filesystem::file_size(folder / "a.raw") == 0)
        SDL_Delay(10);
    AudioOutput::CloseDevice();
    // The environment belongs to the process; left as it is, later tests would open the disk
    // driver too.
    unsetenv("SDL_AUDIODRIVER");
    unsetenv("SDL_DISKAUDIOFILE");
}
