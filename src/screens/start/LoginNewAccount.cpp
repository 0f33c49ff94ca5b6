/*
 * Leads a player without an identity through the first steps: name and avatar, a short guide, the
 * choice of a side, and registration. Each step is shown by its own flag, and Await notes which
 * answer is pending, so that late or repeated messages can be told apart. ShowSides is where the
 * guide, the way back and failures meet.
 */
#include "screens/start/LoginPage.h"

#include "engine/base/Log.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/texts/Localization.h"
#include "game/session/CenterManager.h"
#include "screens/TypedName.h"

// A new player's steps: name, welcome and side.
using Qel::SystemEvent;
using Qel::UIEvent;

void LoginPage::OnNeedIdentity()
{
    // The session asks again after each cut.
    if (IsInNewAccount())
        return;
    // Being asked for an identity while registering means that the registration did not take, so
    // the player chooses again.
    if (awaited == Awaited::Registration)
        return OnRegisterFail();
    const Json profile = Qel::Corvane::Logic::AuthConnect::Player()->Instance();
    const std::string name = profile["nickName"].ToText();
    const std::string avatar = profile["avatar"].ToText();
    Await(Awaited::Nothing);
    // With both a name and an avatar the player goes straight to the sides; if either is missing
    // he starts at the name.
    Set({{name.empty() || avatar.empty() ? "nameSelectShow" : "idSelectShow", true},
         {"nickName", name},
         {"avatar", avatar.empty() ? "1" : avatar},
         {"loginShow", false},
         {"wait", false},
         {"toastText", ""}});
}

void LoginPage::BindName()
{
    page.Receive(Qel::MapData::Strategy::CenterSystemMessage::Ids().NeedIdentity,
                 [this] { OnNeedIdentity(); });
    page.OnClick("inputName", [this](const std::string& avatar) { Set({{"avatar", avatar}}); });
    // Blanks alone are stored as an empty name. Other input stays as typed, and is trimmed only on
    // confirmation.
    page.OnChange("inputName", [this](const std::string& name) {
        Set({{"nickName", TrimName(name).empty() ? std::string() : name}});
    });
    page.OnEvent("inputName", UIEvent::Refresh, [this] {
        // The answer may come when the page is gone, hence the guard. Without a name the typed one
        // stays.
        Qel::Corvane::Logic::AuthConnect::GenerateName(
            std::string(Qel::Localization::Instance().GetLanguageAbbreviation()),
            life.Guard([this](const std::optional<std::string>& name) {
                Log::NotAnError("{0}", name.value_or(""));
                if (name)
                    Set({{"nickName", *name}});
            }));
    });
    page.OnEvent("inputName", UIEvent::Back, [this] { ShowSides(); });
    page.OnEvent("inputName", UIEvent::Confirm, [this] {
        const std::string name = TrimName(page.state["nickName"].ToText());
        if (name.empty())
            return;
        // Set before the requests, so that an error can end this wait. Only the answer to the name
        // leads on to the guide.
        Await(Awaited::Name);
        page.Trigger(SystemEvent::Ids().ChangeName, name);
        page.Trigger(SystemEvent::Ids().ChangeAvatar, page.state["avatar"].ToText());
    });
}

void LoginPage::BindGuide()
{
    page.Receive(Qel::SystemMessage::Ids().ChangeNameSuccess, [this] {
        Log::Info("ChangeNameSuccess");
        // A late or second answer must not bring the welcome back.
        if (!Is("nameSelectShow"))
            return;
        Await(Awaited::Nothing);
        Set({{"nameSelectShow", false},
             {"guideShow", true},
             {"guideIndex", 0},
             {"guideLast", false},
             {"toastText", ""}});
    });
    page.OnClick("nextGuide", [this] {
        // With three entries, the first click gives index 1 and the second index 2; then 2 + 1
        // equals the count and "guideLast" is set.
        const int32_t index = page.state["guideIndex"].ToInt() + 1;
        Set({{"guideIndex", index}});
        if (page.state["guideList"].Count() == size_t(index) + 1)
            Set({{"guideLast", true}});
    });
    page.OnClick("closeGuide", [this] { ShowSides(); });
}

void LoginPage::BindSide()
{
    page.OnClick("selectId", [this](const std::string& tab) { Set({{"identityTab", tab}}); });
    page.OnEvent("selectId", UIEvent::Join, [this](const std::string& side) { Set({{"identity", side}}); });
    page.OnEvent("selectId", UIEvent::Confirm, [this] { Register(); });
}

void LoginPage::ShowSides()
{
    // The wait must end first: while a registration is awaited, ChooseView shows "jump" whatever
    // the flags say.
    Await(Awaited::Nothing);
    Set({{"nameSelectShow", false},
         {"guideShow", false},
         {"idSelectShow", true},
         {"end", false},
         {"toastText", ""}});
}

void LoginPage::Register()
{
    const int32_t side = page.state["identity"].ToInt();
    // Zero means that no side is chosen. The flag is cleared below, so a second confirmation does
    // not register twice.
    if (side == 0 || !Is("idSelectShow"))
        return;
    Await(Awaited::Registration);
    Set({{"idSelectShow", false}, {"end", true}, {"loginShow", false}, {"wait", false}, {"toastText", ""}});
    Qel::MapData::Strategy::CenterManager::single().Register(side);
}

void LoginPage::OnRegisterFail()
{
    // ShowSides clears the message, so the error has to come after it.
    ShowSides();
    Error("registerFail");
}
