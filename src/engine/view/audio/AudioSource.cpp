/*
 * Plays clips for a scene object and keeps their loudness in step with volume and mixer. Play owns
 * a single voice, while PlayOnce collects overlapping ones in a list, each with its own volume.
 * OnLateUpdate passes the current gain to all of them and forgets the single sounds that have
 * ended.
 */
#include "engine/view/audio/AudioSource.h"

#include "engine/tree/SceneObject.h"

const FieldTable& AudioSource::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AudioSource>("AudioSource")
            .Add("clip", &AudioSource::clip, "What Play plays")
            .Add("mixer", &AudioSource::mixer, "Whose settings the volume follows")
            .Add("group", &AudioSource::group, "The mixer's group, such as BGM or EFF")
            .Add("volume", &AudioSource::volume, "0 to 1")
            .Add("loop", &AudioSource::loop, "Begins again at its end")
            .Add("playAtStart", &AudioSource::playAtStart, "Plays when it becomes active")
            .Add("fade", &AudioSource::fade, "Seconds until what it stops is silent");
    return table;
}

float AudioSource::Gain() const
{
    return volume * (mixer ? mixer->GainOf(group) : 1);
}

void AudioSource::Play()
{
    // The old sound fades out under the new one. Voice 0 matches no sound, so a first Play stops
    // nothing.
    AudioOutput::Stop(voice, fade);
    voice = clip ? AudioOutput::Start(*clip, Gain(), loop) : 0;
}

void AudioSource::Stop()
{
    AudioOutput::Stop(std::exchange(voice, 0), fade);
    for (const auto& [one, itsVolume] : std::exchange(once, {}))
        AudioOutput::Stop(one, fade);
}

bool AudioSource::IsPlaying() const
{
    if (AudioOutput::IsPlaying(voice))
        return true;
    for (const auto& [one, itsVolume] : once)
        if (AudioOutput::IsPlaying(one))
            return true;
    return false;
}

void AudioSource::PlayOnce(const AudioClip* what, float itsVolume)
{
    if (what)
        once.emplace_back(AudioOutput::Start(*what, Gain() * itsVolume, false), itsVolume);
}

void AudioSource::PlayAt(const AudioClip* what, Vec3f position) const
{
    if (!what)
        return;
    // The sound gets an object of its own, so it plays on when this source is disabled, which
    // stops everything it holds itself.
    SceneObject* object = SceneObject::New("One sound");
    object->SetPosition(position);
    auto* source = object->Add<AudioSource>();
    source->mixer = mixer;
    source->group = group;
    source->volume = volume;
    source->leavesWhenSilent = true;
    source->PlayOnce(what);
}

void AudioSource::OnEnable()
{
    if (playAtStart)
        Play();
}

void AudioSource::OnDisable()
{
    Stop();
}

void AudioSource::OnLateUpdate()
{
    AudioOutput::SetGain(voice, Gain());
    std::erase_if(once, [this](const auto& one) {
        AudioOutput::SetGain(one.first, Gain() * one.second);
        return !AudioOutput::IsPlaying(one.first);
    });
    // Follows the clean-up above, so the object goes in the same frame in which its sound is found
    // to have ended.
    if (leavesWhenSilent && once.empty())
        Object().Destroy();
}
