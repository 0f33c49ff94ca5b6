#pragma once

#include "engine/base/Ref.h"
#include "engine/view/audio/AudioClip.h"
#include "framework/core/settings/SoundType.h"

namespace Qel {

// What a widget plays when it is used: the sound of that kind, else the clip, if it has one.
void PlaySound(SoundType type, const Ref<AudioClip>& clip);
// The verdict of a battle: music and all other sounds end for it.
void PlayVerdict(bool won);

}
