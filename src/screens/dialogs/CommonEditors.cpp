/*
 * Binds the profile, the feedback form and the log view to page events. Name and picture share one
 * mechanism: an Editor names the event, the state keys and the method that makes the change, and
 * BindEditor builds the open, close and confirm handlers from it. Typing and picking are bound
 * apart in BindEditors and fill the choice that Confirm reads. The answer of ChangeName or
 * ChangeAvatar then asks for fresh user data and closes the editor.
 */
#include "screens/dialogs/CommonComponent.h"

#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/startup/Project.h"
#include "game/battlefield/panels/PlayerName.h"
#include "screens/TypedName.h"

// The profile with its two editors, feedback and the log view.
namespace project::core::Component {

using Qel::UIEvent;

// The view shows the present name or picture, while the choice stays empty until the player makes one.
struct CommonComponent::Editor
{
    std::string eventKey;
    std::string flag;
    std::string choice;
    std::string shown;
    // Read from the user record whenever the editor opens or closes, so it follows changes of the
    // record.
    std::string (*present)(const Json& user);
    void (CommonComponent::*change)(const std::string&, Answer);
};

void CommonComponent::BindEditors()
{
    // The handler keeps just the pointer, so the key must live as long as the page's handlers; a
    // string literal does.
    const auto keepIn = [this](const char* key) {
        return [this, key](const std::string& text) { Set(key, text); };
    };
    BindShow("showSelfInfo", "userInfoShow");
    BindEditor({"changeName", "changeNameModal", "selectName", "shownName",
                [](const Json& user) { return PlayerName::Translated(user["nickName"].ToText()); },
                &CommonComponent::ChangeName});
    page.OnChange("changeName", [this](const std::string& name) {
        // A name of nothing but spaces leaves selectName empty, and Confirm then does nothing.
        // Otherwise the text is kept as typed, and ChangeName trims it before it is sent.
        Set({{"shownName", name}, {"selectName", TrimName(name).empty() ? std::string() : name}});
    });
    BindEditor({"changeAvatar", "changeAvatarModal", "selectAvatar", "shownAvatar",
                [](const Json& user) { return user["avatar"].ToText(); }, &CommonComponent::ChangeAvatar});
    page.OnClick("changeAvatar", [this](const std::string& avatar) {
        Set({{"shownAvatar", avatar}, {"selectAvatar", avatar}});
    });

    page.OnClick("showFeedback", [this] {
        if (Qel::Project::Single())
            Toast("体验版暂不支持");
        else
            Set({{"feedbackShow", true}, {"feedbackContent", ""}, {"feedbackEmail", ""}});
    });
    page.OnEvent("showFeedback", UIEvent::Close, [this] { Set("feedbackShow", false); });
    page.OnChange("changeFeedbackContent", keepIn("feedbackContent"));
    page.OnChange("changeFeedbackEmail", keepIn("feedbackEmail"));
    page.OnClick("seedFeedback", [this] { SendFeedback(); });

    BindShow("showLog", "logShow");
    page.OnClick("changeLogType", keepIn("logType"));
}

void CommonComponent::BindEditor(const Editor& editor)
{
    // Opening and closing both empty the choice, so a cancelled edit leaves nothing for a later
    // Confirm. The editor is captured by value, because BindEditors passes a temporary that is
    // gone before the first event.
    const auto show = [this, editor](bool isOpen) {
        Set({{editor.flag, isOpen}, {editor.choice, ""}, {editor.shown, editor.present(GetUser())}});
    };
    page.OnClick(editor.eventKey, [show] { show(true); });
    OnEvents(editor.eventKey, {UIEvent::Close, UIEvent::Cancel}, [show] { show(false); });
    page.OnEvent(editor.eventKey, UIEvent::Confirm, [this, show, editor] {
        const std::string chosen = state[editor.choice].ToText();
        if (chosen.empty())
            return;
        (this->*editor.change)(chosen, [this, show, editor, chosen](bool /*isChanged*/) {
            page.Send(Qel::SystemMessage::Ids().RefreshUserData);
            // He may have begun to choose anew meanwhile.
            if (state[editor.choice].ToText() == chosen)
                show(false);
        });
    });
}

// A missing field stops with a warning and leaves the form open with its text; the email is looked
// at first. The thanks follow the event at once and do not wait for a reply.
void CommonComponent::SendFeedback()
{
    const std::string email = state["feedbackEmail"].ToText();
    const std::string content = state["feedbackContent"].ToText();
    if (email.empty())
        return Warning("请输入邮箱");
    if (content.empty())
        return Warning("请输入反馈");
    page.Trigger(Qel::SystemEvent::Ids().Feedback,
                 Json::Object({{"content", content}, {"email", email}}).Write());
    Toast("谢谢反馈");
    Set({{"feedbackShow", false}, {"feedbackContent", ""}, {"feedbackEmail", ""}});
}

}
