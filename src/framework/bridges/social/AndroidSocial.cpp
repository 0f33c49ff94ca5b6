/*
 * Carries calls for one platform to the Java class SocialSDK and turns what its listeners are told
 * into tasks. Ask is the common path: it posts the method with a listener, whose call finishes the
 * task. AuthAnswer and StatusAnswer then read the values by position into an Answer. Bind and
 * UpdateData post directly, as they wait for no reply. Lists cross the bridge as text joined by
 * commas.
 */
#include "framework/bridges/social/AndroidSocial.h"

#include "engine/base/Log.h"
#include "engine/host/Android.h"
#include "framework/bridges/kits/AndroidSdk.h"
#include "framework/shell/device/AnalyticsManager.h"

#include <algorithm>

namespace Qel::SocialManager {

namespace {

const std::string socialPackage = "com.tavrix.social.";
const std::string socialSdk = socialPackage + "SocialSDK";

// Empty parts count.
std::vector<std::string> SplitAtCommas(const std::string& text)
{
    // Starting with one part makes the count the number of commas plus one: "a,,b" gives three
    // parts and an empty text gives one empty part. Keys and values can thus be compared by count.
    std::vector<std::string> parts(1);
    for (const char c : text)
        c == ',' ? void(parts.emplace_back()) : parts.back().push_back(c);
    return parts;
}

// The values are the platform, the code, the keys and the values of the message, in this order.
// The logs get only the code and counts, because the message may hold secrets.
Task<Answer> AuthAnswer(Task<ValueArray> asked)
{
    const ValueArray told = co_await asked;
    Answer answer = {.code = told.at(1).ToInt32()};
    Log::Info("xxxxxx stCode={0}", answer.code);
    const auto keys = SplitAtCommas(told.at(2).ToText()), values = SplitAtCommas(told.at(3).ToText());
    Log::Info("xxxxxx length={0}", values.size());
    AnalyticsManager::Event("authorizeResult", {{"platform", told.at(0)}});
    // A comma in a value would shift the player's id to another key.
    if (keys.size() != values.size())
    {
        Log::Error("A sign-in answer has {0} keys and {1} values", keys.size(), values.size());
        // This drops the SDK's code as well: a 200 with three keys and four values becomes code 0,
        // so nobody is signed in with a wrong id.
        co_return Answer();
    }
    for (size_t i = 0; i < keys.size(); i++)
        answer.message[keys[i]] = values[i];
    co_return answer;
}

Task<Answer> StatusAnswer(Task<ValueArray> asked)
{
    const ValueArray told = co_await asked;
    co_return Answer{.code = told.at(1).ToInt32(), .errorMsg = told.at(2).ToText()};
}

}

Task<> AndroidSocial::Register(const std::string& appId,
                               std::function<void(Platform, Capabilities)> handler) const
{
    // It holds its own copy of the handler, because the listener may call it long after this
    // coroutine has ended.
    const auto record = [handler](const ValueArray& told) {
        // The flags are matched by position: values 1 to 5 fill the fields of Capabilities in
        // their declared order, so reordering that struct would mix them up.
        const auto flag = [&told](size_t i) { return told.at(i).ToBool(); };
        handler(Platform(told.at(0).ToInt32()), {flag(1), flag(2), flag(3), flag(4), flag(5)});
    };
    co_await Ask("register", {appId}, "SocialRegisterListener", "onRegister", record);
}

void AndroidSocial::Bind(std::function<void(Platform)> onLogout)
{
    const auto handler = [onLogout](const ValueArray& told) { onLogout(Platform(told.at(0).ToInt32())); };
    AndroidSdk::Post(socialSdk, "bindCallback",
                     {Android::Listener(socialPackage + "SocialCallbackListener", {{"OnLogout", handler}})});
}

void AndroidSocial::UpdateData(const ProfileData& info) const
{
    std::string keys, values;
    for (size_t i = 0; i < info.size(); i++)
    {
        // A missing value travels as the text "null", and commas become spaces to keep both lists
        // equally long. For example, a = "x,y" and b without a value are sent as "a,b" and "x
        // y,null". The names are sent as they are, so they must not contain a comma.
        std::string value = info[i].second.value_or("null");
        std::ranges::replace(value, ',', ' ');
        keys += (i > 0 ? "," : "") + info[i].first;
        values += (i > 0 ? "," : "") + value;
    }
    AndroidSdk::Post(socialSdk, "updateData", {int32_t(platform), keys, values});
}

Task<Answer> AndroidSocial::IsAuthorized()
{
    return AuthAnswer(Ask("isAuthorized", {}, "AuthListener", "onAuth"));
}

Task<Answer> AndroidSocial::Authorize()
{
    AndroidSdk::Announce(socialSdk);
    return AuthAnswer(Ask("authorize", {}, "AuthListener", "onAuth"));
}

Task<Answer> AndroidSocial::Real()
{
    return StatusAnswer(Ask("real", {}, "RealListener", "onReal"));
}

Task<Answer> AndroidSocial::SubmitLeaderboard(std::string key, int32_t value)
{
    return StatusAnswer(Ask("submitLeaderboard", {key, value}, "LeaderboardListener", "onLeaderboard"));
}

Task<Answer> AndroidSocial::AddAchievement(std::string key, int32_t value)
{
    return StatusAnswer(Ask("addAchievement", {key, value}, "AchievementListener", "onAchievement"));
}

Task<Answer> AndroidSocial::DirectShare(Share share)
{
    return StatusAnswer(
        Ask("directShare", {share.title, share.imagePath, share.description, share.targetUrl, share.videoUrl},
            "ShareListener", "onShare"));
}

Task<> AndroidSocial::Logout()
{
    co_await Ask("logout", {}, "SocialLogoutListener", "onLogout");
}

Task<ValueArray> AndroidSocial::Ask(std::string method, ValueArray arguments, const std::string& listener,
                                    std::string callback, std::function<void(const ValueArray&)> each) const
{
    const TaskSource<ValueArray> source;
    // The handler runs before the task finishes, so whoever awaits Register finds the capabilities
    // already recorded.
    const auto answer = [source, each](const ValueArray& told) {
        if (each)
            each(told);
        source.Finish(told);
    };
    // The Java method takes the platform first and the listener last. For submitLeaderboard that
    // is platform, key, value, listener.
    arguments.insert(arguments.begin(), int32_t(platform));
    arguments.push_back(Android::Listener(socialPackage + listener, {{std::move(callback), answer}}));
    // Without this a call that fails would leave its task waiting, as its listener would not be
    // called.
    AndroidSdk::Post(socialSdk, method, std::move(arguments), [source, method] {
        source.Fail(std::make_exception_ptr(std::runtime_error(method + " failed")));
    });
    return source.GetTask();
}

}
