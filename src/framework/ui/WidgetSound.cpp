/*
 * Plays widget sounds through the single Game and stays silent while there is none.
 */
#include "framework/ui/WidgetSound.h"

#include "framework/shell/Game.h"

void Qel::PlaySound(SoundType type, const Ref<AudioClip>& clip)
{
    if (Game* game = Game::single.Get(); game && type != SoundType::None)
        game->PlayEFF(type);
    else if (game && clip)
        game->PlayEFF(clip.Get());
}

void Qel::PlayVerdict(bool won)
{
    if (Game* game = Game::single.Get())
    {
        // Both stops come first, or StopEFF would also hit the verdict's own sound.
        game->StopBGM();
        game->StopEFF();
        game->PlayEFF(won ? SoundType::Success : SoundType::Fail);
    }
}
