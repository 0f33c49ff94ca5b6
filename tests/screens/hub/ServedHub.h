#pragma once

#include "framework/core/messages/SelectKey.h"
#include "tests/screens/hub/OnlineHub.h"

// The hub of a new player, at a stand-in that keeps his holdings.
class ServedHub : public OnlineHub
{
public:
    ServedHub() : OnlineHub({"--hub"}) {}

    static Json At(const std::string& path) { return Qel::SelectKey(path).Get(Page().state); }
    static int32_t Badge(const std::string& key) { return At("guide.badge")[key].ToInt(); }
    static int32_t Gold() { return At("common.user.extend.data")["1"].ToInt(); }
    Json Holdings() const { return servers->Holdings("player"); }

    void Ask(std::string_view key, int row = 0) const
    {
        Use(key, row);
        Sync();
    }
    void AskByText(std::string_view text) const
    {
        Choose(text);
        Sync();
    }
    // The back button of the open page.
    void Back() const
    {
        ClickAt(Vec2f{72, 664});
        Wait(second / 3);
    }
    // The last toast since the last call, as "type: text".
    static std::string TakeToast()
    {
        const Json common = State("common");
        const std::string toast =
            common.Has("toastType") ? common["toastType"].ToText() + ": " + common["toastText"].ToText() : "";
        common.Remove("toastType");
        return toast;
    }
};
