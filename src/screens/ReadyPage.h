#pragma once

#include "framework/ui/BasePage.h"

// The first screen: shows how far the program is with its start, fetches a new version of it when there is
// one, and goes on to the sign-in when all is ready.
class ReadyPage final : public Qel::NodePage
{
public:
    explicit ReadyPage(Qel::BasePage& page) : page(page) {}
    static void RegisterRefData();

    void OnInit() override;
    Json InitState() override;
    void OnDestroy() override {}

private:
    void TakeStep(const std::string& step);
    void UpdateApp();
    void Downloading(float fraction);

    Qel::BasePage& page;
    float appTime = 0; // of the last look at the package's progress
    Lifetime life;
};
