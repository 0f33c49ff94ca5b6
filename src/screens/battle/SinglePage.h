#pragma once

#include "engine/base/Lifetime.h"
#include "engine/base/calls/Signal.h"
#include "framework/core/settings/SoundType.h"
#include "framework/ui/BasePage.h"

namespace project::core::Component {
class CommonComponent;
class HandleComponent;
}

// The page of the offline battle: the countdown, the result and the way back to the hub. All that the player
// does in the match is HandleComponent's. The match runs on whatever this page shows.
class SinglePage final : public Qel::NodePage
{
public:
    explicit SinglePage(Qel::BasePage& page) : page(page) {}
    static void RegisterRefData();

    void OnInit() override;
    Json InitState() override { return state; }
    void InitComponents() override;
    void OnDestroy() override { life.End(); }

private:
    void InitData();
    void ShowTip(std::string_view tip, Qel::SoundType sound);
    void NextTip();
    void ShowResult(const Json& result);
    void Leave();
    bool IsFighting() const;

    Qel::BasePage& page;
    const Json state = Json::Object();
    project::core::Component::CommonComponent* common = nullptr;
    project::core::Component::HandleComponent* handle = nullptr;
    Lifetime life;
    Connection closing;
};
