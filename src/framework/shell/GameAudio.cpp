/*
 * Plays music and effects through two sources on the root object and turns the stored volumes into
 * levels of the mixer. InitAudio creates the sources, so it has to run before the play and stop
 * methods. One second later its callback applies the volumes, sets audio and starts the music
 * asked for last. The texts in CacheKey serve as store keys and mixer parameters, and BGM and EFF
 * also as mixer groups, so they must match the mixer.
 */
#include "engine/tree/SceneObject.h"
#include "engine/tree/assets/Asset.h"
#include "engine/view/audio/AudioClip.h"
#include "engine/view/audio/AudioSource.h"
#include "framework/core/settings/SoundTools.h"
#include "framework/core/stores/CacheStore.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/shell/CacheKey.h"
#include "framework/shell/Game.h"

// The sound of the root object.
namespace Qel {

namespace {

float ToDecibels(int32_t volume)
{
    // Linear in decibels: 1 gives -39.55, 50 gives -17.5 and 100 gives 5. Zero is set apart, since
    // the formula would give -40, which can still be heard.
    return volume == 0 ? -80.0f : float(volume) / 100.0f * 45.0f - 40.0f;
}

AudioSource* AddSource(SceneObject& object, AudioMixer* mixer, std::string_view group)
{
    auto* source = object.Add<AudioSource>();
    source->mixer = mixer;
    source->group = mixer ? mixer->FindGroup(group) : "";
    return source;
}

}

void Game::InitAudio()
{
    audioMixer = Assets::Load<AudioMixer>("AudioMixer");
    audioBGMSource = AddSource(Object(), audioMixer.Get(), CacheKey::BGM);
    audioBGMSource->loop = true;
    audioEFFSource = AddSource(Object(), audioMixer.Get(), CacheKey::EFF);
    WaitSeconds(1, [this] {
        for (const auto key : {CacheKey::ALL, CacheKey::BGM, CacheKey::EFF})
            ApplyVolume(key);
        // Before PlayBGM, which would otherwise just store the clip again. When none was asked
        // for, bgm is null and PlayBGM does nothing.
        audio = true;
        PlayBGM(bgm.Get());
    });
}

int32_t Game::GetVolume(std::string_view key) const
{
    return CacheTools::GetVal(key, key == CacheKey::ALL ? 100 : 50);
}

void Game::ApplyVolume(std::string_view key) const
{
    if (audioMixer)
        audioMixer->SetFloat(key, ToDecibels(GetVolume(key)));
}

void Game::SetVolume(std::string_view key, int32_t v)
{
    // Written first, because ApplyVolume reads the value back from the store.
    DataCache().SetInt(key, v);
    ApplyVolume(key);
}

int32_t Game::GetALLVolume() const
{
    return GetVolume(CacheKey::ALL);
}

int32_t Game::GetBGMVolume() const
{
    return GetVolume(CacheKey::BGM);
}

int32_t Game::GetEFFVolume() const
{
    return GetVolume(CacheKey::EFF);
}

void Game::SetALLVolume(int32_t v)
{
    SetVolume(CacheKey::ALL, v);
}

void Game::SetBGMVolume(int32_t v)
{
    SetVolume(CacheKey::BGM, v);
}

void Game::SetEFFVolume(int32_t v)
{
    SetVolume(CacheKey::EFF, v);
}

void Game::PlayBGM(AudioClip* clip)
{
    // Until the audio is ready the last request wins, and null withdraws an earlier one. Later
    // null is ignored, and a clip that has stopped starts again.
    if (!audio)
        bgm = clip;
    else if (clip && !(audioBGMSource->clip.Get() == clip && audioBGMSource->IsPlaying()))
    {
        audioBGMSource->clip = clip;
        audioBGMSource->Play();
    }
}

void Game::StopBGM()
{
    audioBGMSource->Stop();
}

void Game::PlayEFF(SoundType type)
{
    if (!audio)
        return;
    const std::string name = SoundTools::Get(type);
    // A type without a sound name ends as a null clip, which the overload ignores.
    PlayEFF(name.empty() ? nullptr : Assets::Load<AudioClip>(name));
}

void Game::PlayEFF(AudioClip* clip)
{
    if (clip)
        audioEFFSource->PlayOnce(clip);
}

void Game::PlayEFF(AudioClip* clip, Vec3f position)
{
    if (clip)
        AudioSource::PlayAt(clip, position, audioEFFSource->volume);
}

void Game::StopEFF()
{
    audioEFFSource->Stop();
}

}
