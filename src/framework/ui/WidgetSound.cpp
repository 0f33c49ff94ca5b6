#include "framework/ui/WidgetSound.h"

#include "engine/view/audio/AudioOutput.h"
#include "framework/core/SoundTools.h"

void Qel::PlaySound(SoundType type, const Ref<AudioClip>& clip)
{
    const std::string name = type == SoundType::None ? std::string() : SoundTools::Get(type);
    const AudioClip* played = type == SoundType::None ? clip.Get()
                              : name.empty()          ? nullptr
                                                      : Assets::Load<AudioClip>(name);
    if (played)
        AudioOutput::Start(*played, 1, false);
}
