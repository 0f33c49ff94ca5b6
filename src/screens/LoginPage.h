#pragma once

#include "framework/ui/BasePage.h"

// The sign-in: offers what this device can sign in with, takes a typed token, asks for consent where the
// channel needs it, and tells what went wrong.
class LoginPage final : public Qel::NodePage
{
public:
    explicit LoginPage(Qel::BasePage& page) : page(page) {}
    static void RegisterRefData();

    void OnInit() override;
    Json InitState() override;
    void OnDestroy() override {}

private:
    void ReceiveMessages();
    void HearChoices();
    void HearToken();
    void HearLinks();
    void ShowChoices();
    std::string_view ChooseView() const;
    void Start();
    void TakeRealStatus(const Json& status);
    void ChangeLanguage();

    void Toast(const std::string& text, const std::string& type = "Info");
    void Set(std::string_view key, Json value);

    Qel::BasePage& page;
};
