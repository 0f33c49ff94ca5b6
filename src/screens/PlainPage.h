#pragma once

#include "framework/ui/BasePage.h"
#include "framework/ui/NodeHelper.h"

// What the program tells a page, as lines on the screen: for scenes that have no page of their own yet.
class PlainPage final : public Qel::NodePage
{
public:
    explicit PlainPage(Qel::BasePage& page) : page(page) {}

    void OnInit() override;
    Json InitState() override { return Json::Object({{"lines", ""}}); }
    void OnDestroy() override {}

    // As "game.Page.StartPage" and "game.Page.LoginPage", with the text that shows their lines.
    static void Register();

private:
    void Add(const std::string& line);

    Qel::BasePage& page;
};

class PlainText final : public Qel::NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    Qel::BindDataType bindDataType() const override { return Qel::BindDataType::String; }
    void BindText(std::string_view text) override;
};
