#pragma once

#include <functional>
#include <string>

// What the desktop's stand-ins for the platforms' kits share. Main thread.
namespace Qel::StandIn {

// Runs a kit's answer after the delay of the settings and, as real kits do, on another thread.
void Answer(std::function<void()> answer);

// Says on screen, for a few seconds, and in the log that this is not the real service.
void Announce(const std::string& kit);

// Shows an ad as the settings say. The callback runs on another thread, and never for a silent kit.
enum class AdEnd
{
    Watched,
    Closed,
    Failed
};
void ShowAd(const std::string& kit, std::function<void(AdEnd)> ended);

}
