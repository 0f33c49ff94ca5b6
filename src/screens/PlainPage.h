#pragma once

#include "framework/ui/BasePage.h"

// What the program tells a page, as lines on the screen: for scenes that have no page of their own yet.
class PlainPage final : public Qel::NodePage
{
public:
    explicit PlainPage(Qel::BasePage& page) : page(page) {}

    void OnInit() override;
    Json InitState() override { return Json::Object({{"lines", ""}}); }
    void OnDestroy() override {}

    // As "game.Page.StartPage" and "game.Page.LoginPage".
    static void Register();

private:
    void Add(const std::string& line);

    Qel::BasePage& page;
};
