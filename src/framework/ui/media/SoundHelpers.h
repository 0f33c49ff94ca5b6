#pragma once

#include "engine/view/audio/AudioClip.h"
#include "framework/ui/AllowHelper.h"

class AudioSource;

namespace Qel {

// Starts a piece of background music when it is switched on. Switching it off leaves the music playing.
class MusicHelper : public AllowHelper
{
public:
    static const FieldTable& Fields();

    void OnStart() override;

protected:
    void OnAllowChange() override;

private:
    void Play() const;

    Ref<AudioClip> music;
    bool isAuto = false;
};

// Plays a sound source while it is switched on.
class SoundSourceHelper : public AllowHelper
{
public:
    static const FieldTable& Fields();

    void OnStart() override;

protected:
    void OnAllowChange() override;

private:
    Ref<AudioSource> source;
    bool isAuto = false;
};

}
