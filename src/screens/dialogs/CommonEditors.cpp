#include "screens/dialogs/CommonComponent.h"

#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/startup/Project.h"
#include "screens/TypedName.h"

// The profile with its two editors, feedback and the log view.
namespace project::core::Component {

using Qel::UIEvent;

void CommonComponent::BindEditors()
{
    const auto keepIn = [this](const char* key) {
        return [this, key](const std::string& text) { Set(key, text); };
    };
    BindShow("showSelfInfo", "userInfoShow");
    BindEditor("changeName", "changeNameModal", "selectName", &CommonComponent::ChangeName);
    page.OnChange("changeName", [this](const std::string& name) {
        Set("selectName", TrimName(name).empty() ? std::string() : name);
    });
    BindEditor("changeAvatar", "changeAvatarModal", "selectAvatar", &CommonComponent::ChangeAvatar);
    page.OnClick("changeAvatar", keepIn("selectAvatar"));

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

void CommonComponent::BindEditor(const std::string& eventKey, const std::string& flag,
                                 const std::string& choice, Changer change)
{
    const auto show = [this, flag, choice](bool isOpen) { Set({{flag, isOpen}, {choice, ""}}); };
    page.OnClick(eventKey, [show] { show(true); });
    OnEvents(eventKey, {UIEvent::Close, UIEvent::Cancel}, [show] { show(false); });
    page.OnEvent(eventKey, UIEvent::Confirm, [this, show, choice, change] {
        const std::string chosen = state[choice].ToText();
        if (chosen.empty())
            return;
        (this->*change)(chosen, [this, show](bool /*isChanged*/) {
            page.Send(Qel::SystemMessage::Ids().RefreshUserData);
            show(false);
        });
    });
}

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
