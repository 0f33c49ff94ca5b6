#include "framework/bridges/kits/StandIn.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/run/Tasks.h"
#include "engine/run/Workers.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/gui/Gui.h"
#include "engine/view/window/Screen.h"
#include "framework/bridges/kits/KitSettings.h"

#include <cmath>

namespace Qel::StandIn {

namespace {

// A plain window above the game, on purpose not in the game's look.
class Panel final : public Component
{
public:
    static Panel& Open(const std::string& kit, float seconds)
    {
        Log::Warning("{0} is a stand-in on this machine, not the real service", kit);
        SceneObject* object = SceneObject::New("StandIn");
        object->KeepAcrossScenes();
        Panel& panel = *object->Add<Panel>();
        panel.title = "Stand-in for " + kit;
        panel.end = Clock::RealTime() + seconds;
        return panel;
    }

    void OnImmediateGui() override
    {
        constexpr int windowId = 40;
        const float middle = float(Screen::Size().x) / 2;
        const Gui::Area area = adEnded ? Gui::Area{middle - 220, float(Screen::Size().y) / 2 - 70, 440, 140}
                                       : Gui::Area{middle - 220, 8, 440, 64};
        const double left = end - Clock::RealTime();
        bool isClosed = false;
        // The announcement has id 40 and the ad 41, so the two can be on screen together as
        // separate windows.
        Gui::Window(windowId + bool(adEnded), area, title, [&] {
            Gui::Label("This is not the real service.");
            if (!adEnded)
                return;
            // Rounded up: 2.3 seconds left read as 3, and 0 does not show while time is left.
            Gui::Label(Format("The ad ends in {0} s.", int32_t(std::ceil(left))));
            isClosed = Gui::Button("Close early, without the reward");
        });
        if (left > 0 && !isClosed)
            return;
        // The button wins over the clock, so closing in the very pass in which the time runs out
        // still counts as Closed.
        if (adEnded)
            adEnded(isClosed ? AdEnd::Closed : AdEnd::Watched);
        Object().Destroy();
    }

    // Empty for a mere announcement. Setting it makes the panel an ad, with the larger window, the
    // countdown and the button.
    std::function<void(AdEnd)> adEnded;

private:
    std::string title;
    double end = 0;
};

}

void Answer(std::function<void()> answer)
{
    Tasks::After(KitSettings::Get().delay, [answer = std::move(answer)] { Workers::Run(answer).Detach(); });
}

void Announce(const std::string& kit)
{
    Panel::Open(kit, 3);
}

void ShowAd(const std::string& kit, std::function<void(AdEnd)> ended)
{
    using Ad = KitSettings::Ad;
    const KitSettings& settings = KitSettings::Get();
    const auto end = [ended](AdEnd how) { Answer([ended, how] { ended(how); }); };
    if (settings.ad == Ad::Panel)
    {
        Panel::Open(kit, settings.adSeconds).adEnded = end;
        return;
    }
    Announce(kit);
    // Panel has returned above and Silent reports nothing, so what is neither Reward nor Skip ends
    // as Failed.
    if (settings.ad != Ad::Silent)
        end(settings.ad == Ad::Reward ? AdEnd::Watched
            : settings.ad == Ad::Skip ? AdEnd::Closed
                                      : AdEnd::Failed);
}

}
