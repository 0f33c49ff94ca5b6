#pragma once

#include "framework/ui/BasePage.h"

#include <optional>

// The sign-in. It offers what this device can sign in with, asks for consent where the channel needs it, and
// leads a new player through name, welcome and side. Online it goes on to the hub when the real-name status
// is fine and the map session has the player's account, whichever comes last.
//
// The layout shows one view at a time, which "view" names; the page derives it from its flags.
class LoginPage final : public Qel::NodePage
{
public:
    explicit LoginPage(Qel::BasePage& page) : page(page) {}
    static void RegisterRefData();

    void OnInit() override;
    Json InitState() override;
    void OnDestroy() override { life.End(); }

    void Toast(std::string_view text) { ShowToast(text, "Info"); }
    void Warning(std::string_view text) { ShowToast(text, "Warning"); }
    void Error(std::string_view text) { ShowToast(text, "Error"); }
    void Modal(std::string_view title, std::string_view desc, std::function<void(bool)> action);

private:
    // What the page expects of the server.
    enum class Awaited
    {
        Nothing,
        SignIn,
        Account, // or the news that the player has none
        Name,
        Registration
    };

    // LoginPage.cpp
    void BindModal();
    void BindLinks();
    void BindConnection();
    void ChangeLanguage();
    bool Is(std::string_view flag) const { return page.state[flag].ToBool(); }
    void Set(std::initializer_list<Json::Member> members);
    std::string_view ChooseView() const;
    void ShowToast(std::string_view text, std::string_view type);
    void ClearToast() { Set({{"toastText", ""}}); }
    void Await(Awaited next);
    void WatchTime();

    // LoginSignIn.cpp
    void BindSignIn();
    void BindChoices();
    void BindToken();
    // False, with a toast, while the consent is missing.
    bool HasConsent();
    void SignIn(const std::function<void()>& ask);
    void OfferNewGuest();
    void Start();
    void OnNeedLogin();
    void OnAuthorized(bool isAuthorized);
    void OnLoginSuccess(const Json& profile);
    void OnRealStatus(const Json& status);
    void ShowChoices();
    void TurnAway(std::string_view reason);
    void ForgetPlayer();
    void Enter();

    // LoginNewAccount.cpp
    void BindName();
    void BindGuide();
    void BindSide();
    bool IsInNewAccount() const { return Is("nameSelectShow") || Is("guideShow") || Is("idSelectShow"); }
    void OnNeedIdentity();
    void ShowSides();
    void Register();
    void OnRegisterFail();

    Qel::BasePage& page;
    std::function<void(bool)> modalAction;
    Awaited awaited = Awaited::Nothing;
    float awaitedSince = 0;
    std::optional<float> lateTime; // when the player is told that the server is silent
    bool isTokenTried = false;
    bool isStatusFine = false;
    Lifetime life;
};
