/*
 * Connects the page's account events to AuthConnect and sends the answers back to the page as
 * messages. Answers that use this object go through life.Guard; calls that send nothing back need
 * none. The handlers run after the Bind methods have returned, so they keep copies of locals, and
 * references only to the table of message ids, which must outlast them.
 */
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/device/AnalyticsManager.h"
#include "framework/startup/events/SystemEvents.h"
#include "framework/startup/link/Insist.h"
#include "framework/ui/BasePage.h"

// What pages ask of the player's account.
namespace Qel {

namespace AuthConnect = Corvane::Logic::AuthConnect;

namespace {

// Bools and numbers keep their kind and text stays as it is; all else, such as null, a list or an
// object, becomes its JSON text.
Value ToValue(const Json& json)
{
    switch (json.GetKind())
    {
    case Json::Kind::Bool:
        return json.ToBool();
    case Json::Kind::Int:
        return json.ToInt64();
    case Json::Kind::Double:
    case Json::Kind::Float:
        return json.ToNumber();
    default:
        return json.IsText() ? json.ToText() : json.Write();
    }
}

}

void SystemEvents::BindAccount()
{
    const SystemEvent& ids = SystemEvent::Ids();
    const SystemMessage& answers = SystemMessage::Ids();
    page.On(ids.Stat, [](const std::string& event) { AuthConnect::Stat(event); });
    page.On(ids.Feedback, [](const std::string& message) {
        AnalyticsManager::Event("feedback", {{"message", Value(message)}});
        AuthConnect::Feedback(message);
    });
    page.On(ids.InviteFriend, [](const std::string& openId) { AuthConnect::InviteFriend(openId); });
    page.On(ids.ConfirmFriend, [](const std::string& openId) { AuthConnect::ConfirmFriend(openId, true); });
    page.On(ids.CancelFriend, [](const std::string& openId) { AuthConnect::ConfirmFriend(openId, false); });

    page.On(ids.GetPreference, [this, &answers](const std::string& key) {
        AuthConnect::GetPreference(
            life.Guard([this, &answers, key](const AuthConnect::Preferences& preferences) {
                const auto found = preferences.find(key);
                // A key that isn't there is answered with an empty Value, so the page gets a
                // message either way.
                Send(answers.GetPreference, found == preferences.end() ? Value() : found->second);
            }));
    });
    // The same event without a key: the page learns only that the preferences have come, not what
    // they hold.
    page.On(ids.GetPreference, [this, &answers] {
        AuthConnect::GetPreference(
            life.Guard([this, &answers](const AuthConnect::Preferences&) { Send(answers.GetPreference); }));
    });
    page.On(ids.UpdatePreference, [](const Json& changes) {
        AuthConnect::Preferences preferences;
        for (size_t i = 0; i < changes.Count(); i++)
            preferences[changes.NameAt(i)] = ToValue(changes.At(i));
        AnalyticsManager::Event("updatePreference", {preferences.begin(), preferences.end()});
        AuthConnect::UpdatePreference(preferences);
    });

    page.On(ids.GetCount, [this, &answers](const std::string& target) {
        const auto ask = [this, &answers, target](const Project::NoAnswer& again) {
            const auto tell = [this, &answers, target,
                               again](const std::optional<std::vector<int32_t>>& counts) {
                // Three outcomes: no value asks again, an empty list ends without a message, and
                // otherwise the first count belongs to the one target asked for.
                if (!counts)
                    again("timeout");
                else if (!counts->empty())
                    Send(answers.GetCount, Json::Object({{"target", target}, {"count", counts->front()}}));
            };
            AuthConnect::GetCount({target}, false, life.Guard(tell));
        };
        Project::Insist(life, AuthConnect::Listener(), ask);
    });
    // The same request with true in place of false; the counts that come back are dropped.
    page.On(ids.SetRead, [](const std::string& target) {
        AuthConnect::GetCount({target}, true, [](const auto& /*counts*/) {});
    });
}

void SystemEvents::BindProfile()
{
    const SystemEvent& ids = SystemEvent::Ids();
    const SystemMessage& answers = SystemMessage::Ids();
    // Builds the answer to a change: the given success message, or CorvaneError with the error
    // text. The handlers copy this lambda, as the local is gone when they run.
    const auto tellChange = [this, &answers](SystemValue success) {
        return life.Guard([this, &answers, success](const Result<void>& result) {
            if (result)
                Send(success);
            else
                Send(answers.CorvaneError, result.ErrorText());
        });
    };
    page.On(ids.ChangeName, [tellChange, &answers](const std::string& name) {
        AnalyticsManager::Event("changeName", {{"name", Value(name)}});
        // Change takes name and avatar together; the one that stays is passed empty.
        AuthConnect::Change(name, "", tellChange(answers.ChangeNameSuccess));
    });
    page.On(ids.ChangeAvatar, [tellChange, &answers](const std::string& avatar) {
        AnalyticsManager::Event("changeAvatar", {{"avatar", Value(avatar)}});
        AuthConnect::Change("", avatar, tellChange(answers.ChangeAvatarSuccess));
    });
    page.On(ids.GenerateName, [this, &answers](const std::string& language) {
        AuthConnect::GenerateName(language,
                                  life.Guard([this, &answers](const std::optional<std::string>& name) {
                                      // Without a name the page hears nothing.
                                      if (name)
                                          Send(answers.GenerateName, Json::Object({{"nickname", *name}}));
                                  }));
    });
    page.On(ids.SetRealInfo, [this, &answers](const Json& info) {
        AuthConnect::SetRealInfo(info["id"].ToText(), info["name"].ToText(),
                                 life.Guard([this, &answers](bool ok) { Send(answers.SetRealStatus, ok); }));
    });
    // Detached, since the handler is a plain function and can't await it.
    page.On(ids.GetRealStatus, [this] { TellRealStatus().Detach(); });
}

}
