/*
 * Shows the languages, volumes and screen settings in the page state and passes the player's
 * choices on to Game. The Bind methods first fill the state with the present values and then
 * register handlers that update the state and call Game. The screen lists share one path through a
 * table of ScreenChoice. The window size is the special case: it goes by name, LastOf limits it to
 * what the display can hold, and ShowSize brings the state up to date after each resize.
 */
#include "screens/dialogs/CommonComponent.h"

#include "engine/view/window/Screen.h"
#include "framework/core/settings/ScreenTools.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/Game.h"
#include "framework/ui/WidgetSound.h"
#include "screens/CoreSystemEvent.h"

// Language, volumes and screen. Game stores each value when it is set.
namespace project::core::Component {

using Qel::Game;
using Qel::UIEvent;
namespace ScreenTools = Qel::ScreenTools;

namespace {

// A list of the screen settings. Its names stand in the state under `key` + "Select", the index of the chosen
// one under `key` + "Value".
struct ScreenChoice
{
    ScreenTools::Type type;
    std::string key;
    std::string eventKey;
    // None for the size, which goes by its name.
    int32_t (*get)() = nullptr;
    void (*update)(int32_t) = nullptr;

    // Compares values where there is a getter, and names otherwise. Apply chooses in the same way
    // by update, so get and update must be given or left out together.
    bool IsCurrent(int32_t index) const
    {
        return get ? ScreenTools::GetValue(type, index) == get()
                   : ScreenTools::GetName(type, index) == Game::GetSize();
    }
    void Apply(int32_t index) const
    {
        if (update)
            update(ScreenTools::GetValue(type, index));
        else
            Game::UpdateSize(ScreenTools::GetName(type, index));
    }
    void Fill(const Json& state) const
    {
        // The names are appended after the array was put into the state, so this relies on Set
        // returning the stored array. If no entry is the current one, as with a window drawn to a
        // size of its own, the "Value" key is not written here.
        const Json names = state.Set(key + "Select", Json::Array());
        for (int32_t i = 0; i < ScreenTools::GetCount(type); i++)
        {
            names.Append(ScreenTools::GetName(type, i));
            if (IsCurrent(i))
                state.Set(key + "Value", i);
        }
    }
};

// A window size that the display has no room for cannot be chosen, but for the first: that one is made
// smaller.
int32_t LastOf(ScreenTools::Type type)
{
    // Walks down from the end, so the sizes are expected to run from small to large. With room for
    // 1600x900 and the sizes 1280x720, 1600x900 and 1920x1080, the result is 1. An empty list
    // gives -1, and the caller's range check then refuses every index.
    int32_t last = ScreenTools::GetCount(type) - 1;
    const auto hasRoom = [](int32_t index) {
        const Vec2i size = ScreenTools::ParseSize(ScreenTools::GetName(ScreenTools::Type::Size, index));
        return size.x <= Screen::Room().x && size.y <= Screen::Room().y;
    };
    while (type == ScreenTools::Type::Size && last > 0 && !hasRoom(last))
        last--;
    return last;
}

}

void CommonComponent::BindLanguages()
{
    languages = Qel::Localization::GetLanguageList();
    for (size_t i = 0; i < languages.size(); i++)
    {
        state["languageSelect"].Append(languages[i]);
        if (languages[i] == Game::GetLanguage())
            state.Set("languageValue", i);
    }
    BindShow("showLanguage", "languageShow");
    page.OnChange("changeLanguage", [this](int32_t index) { ChangeLanguage(index); });
    page.OnClick("changeLanguage", [this](int32_t index) { ChangeLanguage(index); });
}

void CommonComponent::ChangeLanguage(int32_t index)
{
    // Choosing the present language again does nothing. The sign is tested before the cast, since
    // -1 would become a huge size_t.
    if (index == state["languageValue"].ToInt() || index < 0 || size_t(index) >= languages.size())
        return;
    Set({{"languageValue", index}, {"languageShow", false}});
    // Comes before the event and the refresh, so that both find the new language in place.
    Game::single->ChangeLanguage(languages[size_t(index)]);
    page.Trigger(CoreSystemEvent::Ids().ChangeLanguage);
    page.RefreshUI();
}

void CommonComponent::BindVolumes()
{
    const auto bind = [this](const char* eventKey, const char* key, int32_t now, void (Game::*set)(int32_t)) {
        state.Set(key, now);
        page.OnChange(eventKey, [this, key, set](int32_t volume) {
            Set(key, volume);
            (*Game::single.*set)(volume);
        });
        // The volume follows each change at once, but the data are saved only when the change
        // ends.
        page.OnEvent(eventKey, UIEvent::End, [] {
            Qel::CacheTools::SaveData();
            // How loud it is now.
            Qel::PlaySound(Qel::SoundType::Select, {});
        });
    };
    bind("changeAll", "allValue", Game::single->GetALLVolume(), &Game::SetALLVolume);
    bind("changeBgm", "bgmValue", Game::single->GetBGMVolume(), &Game::SetBGMVolume);
    bind("changeEff", "effValue", Game::single->GetEFFVolume(), &Game::SetEFFVolume);
}

void CommonComponent::BindScreen()
{
    using enum ScreenTools::Type;
    const ScreenChoice choices[] = {
        {Full, "full", "changeFull", Game::GetFull, Game::UpdateFull},
        {Quality, "quality", "changeQuality", Game::GetQuality, Game::UpdateQuality},
        {Resolution, "resolution", "changeResolution", Game::GetResolution, Game::UpdateResolution},
        {Size, "size", "changeSize"},
        {FrameRate, "frameRate", "changeFrameRate", Game::GetFrameRate, Game::UpdateFrameRate}};

    BindShow("showSetting", "settingShow");
    for (const ScreenChoice& choice : choices)
    {
        choice.Fill(state);
        // The choice is copied into the handlers, because the table is gone when BindScreen
        // returns.
        const auto chosen = [this, choice] { return state[choice.key + "Value"].ToInt(); };
        const auto choose = [this, choice](int32_t index) {
            // Next on the last entry asks for one too many and Prev on the first asks for -1; both
            // end here, so the arrows stop at the ends and do not wrap. LastOf is asked anew each
            // time, as the room for a window can change.
            if (index < 0 || index > LastOf(choice.type))
                return;
            Set(choice.key + "Value", index);
            choice.Apply(index);
        };
        page.OnChange(choice.eventKey, choose);
        // A switch between two entries: from 0 it goes to 1, and from any other index back to 0.
        if (choice.type == Full)
            page.OnEvent(choice.eventKey, UIEvent::Switch, [=] { choose(chosen() == 0 ? 1 : 0); });
        if (choice.type == Resolution || choice.type == Size)
        {
            page.OnEvent(choice.eventKey, UIEvent::Next, [=] { choose(chosen() + 1); });
            page.OnEvent(choice.eventKey, UIEvent::Prev, [=] { choose(chosen() - 1); });
        }
    }
    state.Set("resolutionLast", LastOf(Resolution));
    ShowSize();
    resized = Screen::Resized().Add(life.Guard([this](Vec2i) { ShowSize(); }));
}

// The player may have drawn the window to any size, or its display may have less room than he chose.
void CommonComponent::ShowSize()
{
    const int32_t last = LastOf(ScreenTools::Type::Size);
    // Lowers the index in the state without calling Game. With index 3 chosen and 2 now the last,
    // the list stands at 2 while the window keeps its size.
    if (state["sizeValue"].ToInt() > last)
        state.Set("sizeValue", last);
    Set({{"sizeNow", Format("{0}x{1}", Screen::Size().x, Screen::Size().y)}, {"sizeLast", last}});
}

}
