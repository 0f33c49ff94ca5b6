/*
 * Reads the player's screen settings from the store, applies them and writes them back. The
 * getters supply a default where nothing is stored; the update methods change the screen first and
 * the store after. UpdateFull ties them together: it sets the mode and the display's size in
 * SystemInput, then calls UpdateResolution for the full screen or UpdateSize for a window. Both
 * read that state, so it has to be set before them.
 */
#include "engine/view/window/Screen.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/core/settings/ScreenTools.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/shell/CacheKey.h"
#include "framework/shell/Game.h"

// What the player chose for the screen.
namespace Qel {

void Game::InitScreen()
{
    // So that the first start stores all defaults at once.
    GetFrameRate();
    GetFull();
    GetSize();
    // Quality and frame rate come before the guarded step, so a size that can't be parsed doesn't
    // keep them from being applied.
    UpdateQuality(GetQuality());
    UpdateFrameRate(GetFrameRate());
    // A damaged size in the store must not keep the program from starting.
    RunGuarded("stored screen", [] { UpdateFull(GetFull()); });
}

int32_t Game::GetQuality()
{
    return CacheTools::GetVal(CacheKey::QUALITY, int32_t(Screen::QualityLevel()));
}

int32_t Game::GetFull()
{
    return CacheTools::GetVal(CacheKey::FULL, int32_t(Screen::IsFullScreen()));
}

int32_t Game::GetResolution()
{
    return CacheTools::GetVal(CacheKey::RESOLUTION, 75);
}

std::string Game::GetSize()
{
    const std::string first = ScreenTools::GetName(ScreenTools::Type::Size, 0);
    const std::string current = Format("{0}x{1}", Screen::Size().x, Screen::Size().y);
    // The default is the first size that ScreenTools names, or else the current one. A stored
    // empty text also falls back to the current size, so the result is never empty.
    const std::string stored = CacheTools::GetVal(CacheKey::SIZE, first.empty() ? current : first);
    return stored.empty() ? current : stored;
}

int32_t Game::GetFrameRate()
{
    return CacheTools::GetVal(CacheKey::FRAME_RATE, 30);
}

void Game::UpdateQuality(int32_t i)
{
    LogTools::Info("UpdateQuality: {0}", i);
    Screen::SetQualityLevel(i);
    CacheTools::SetVal(CacheKey::QUALITY, i);
}

void Game::UpdateFrameRate(int32_t i)
{
    LogTools::Info("UpdateFrameRate: {0}", i);
    Screen::SetTargetFrameRate(i);
    CacheTools::SetVal(CacheKey::FRAME_RATE, i);
}

void Game::UpdateFull(int32_t i)
{
    SystemInput& input = SystemInput::Get();
    input.full = i > 0;
    LogTools::Info("UpdateFull: {0} {1}", i, input.full);
    Screen::SetFullScreen(input.full);
    CacheTools::SetVal(CacheKey::FULL, i);
    // The percentage in UpdateResolution is taken of this size, so it is refreshed before the
    // call.
    input.resolution = {float(Screen::NativeSize().x), float(Screen::NativeSize().y)};
    if (input.full)
        UpdateResolution(GetResolution());
    else
        UpdateSize(GetSize());
}

void Game::UpdateResolution(int32_t i)
{
    LogTools::Info("UpdateResolution: {0}", i);
    const SystemInput& input = SystemInput::Get();
    const float part = float(i) / 100;
    // Fractions are cut off: 75 percent of 1366x768 gives 1024x576.
    Screen::SetResolution({int(part * input.resolution.x), int(part * input.resolution.y)}, input.full);
    CacheTools::SetVal(CacheKey::RESOLUTION, i);
}

void Game::UpdateSize(const std::string& value)
{
    LogTools::Info("UpdateSize: {0}", value);
    // ParseSize throws before the screen or the store is touched, so a text that is no size is
    // never stored.
    Screen::SetResolution(ScreenTools::ParseSize(value), SystemInput::Get().full);
    CacheTools::SetVal(CacheKey::SIZE, value);
}

void Game::UpdateScale(float i)
{
    // Applies to both directions: 5 gives half the width and half the height, a quarter of the
    // pixels. The value is not stored.
    Screen::SetRenderScale({i / 10, i / 10});
}

}
