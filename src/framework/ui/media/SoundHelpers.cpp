/*
 * Two switches for sound that react to changes of allow. MusicHelper hands its clip to Game and
 * never stops it, while SoundSourceHelper starts and stops its own source. Either can also begin
 * by itself in OnStart.
 */
#include "framework/ui/media/SoundHelpers.h"

#include "engine/view/audio/AudioSource.h"
#include "framework/shell/Game.h"

namespace Qel {

const FieldTable& MusicHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<MusicHelper>("MusicHelper")
                                        .Base<AllowHelper>()
                                        .Add("music", &MusicHelper::music, "The piece")
                                        .Add("auto", &MusicHelper::isAuto, "Play it at the start");
    return table;
}

void MusicHelper::OnStart()
{
    if (isAuto)
        Play();
}

void MusicHelper::OnAllowChange()
{
    if (allow)
        Play();
}

// Does nothing without a Game or a clip, so both callers can call it unchecked.
void MusicHelper::Play() const
{
    if (Game::single && music)
        Game::single->PlayBGM(music.Get());
}

const FieldTable& SoundSourceHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<SoundSourceHelper>("SoundSourceHelper")
                                        .Base<AllowHelper>()
                                        .Add("source", &SoundSourceHelper::source, "The source")
                                        .Add("auto", &SoundSourceHelper::isAuto, "Play it at the start");
    return table;
}

void SoundSourceHelper::OnStart()
{
    if (!isAuto)
        return;
    // OnAllowChange reads allow to choose between Play and Stop, so it has to be true before the
    // call. Without isAuto, the start leaves the source as it is.
    allow = true;
    OnAllowChange();
}

void SoundSourceHelper::OnAllowChange()
{
    if (source)
        allow ? source->Play() : source->Stop();
}

}
