/*
 * Goes through SDL while a video driver runs, otherwise through a string kept in the process.
 */
#include "engine/view/ui/controls/Clipboard.h"

#include <SDL_clipboard.h>
#include <SDL_video.h>

namespace Clipboard {

namespace {

std::string& Own()
{
    static std::string text;
    return text;
}

}

std::string Text()
{
    if (!SDL_GetCurrentVideoDriver())
        return Own();
    char* text = SDL_GetClipboardText();
    // SDL may return null, which std::string must not be given.
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void SetText(const std::string& text)
{
    Own() = text;
    if (SDL_GetCurrentVideoDriver())
        SDL_SetClipboardText(text.c_str());
}

}
