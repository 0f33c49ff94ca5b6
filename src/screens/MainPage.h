#pragma once

#include "framework/ui/BasePage.h"

// Where a signed-in player arrives: says who he is and when the line is lost, and leads back.
class MainPage final : public Qel::NodePage
{
public:
    explicit MainPage(Qel::BasePage& page) : page(page) {}
    static void RegisterRefData();

    void OnInit() override;
    Json InitState() override;
    void OnDestroy() override {}

private:
    void ShowReconnecting(bool value);

    Qel::BasePage& page;
};
