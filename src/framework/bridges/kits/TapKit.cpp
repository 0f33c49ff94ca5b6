/*
 * Acts out TapTap from the kit settings, with no service behind it. The sign-in calls first wait
 * for Answered, which imitates the kit's delay or its silence, and then succeed or fail by the
 * settings and by a flag that Login sets and Logout clears. For play time, InitPlayTime stores a
 * handler and StartupWithTapTap has it called with the configured code.
 */
#include "framework/bridges/kits/TapKit.h"

#include "engine/base/Log.h"
#include "engine/base/json/Json.h"
#include "engine/run/Tasks.h"
#include "engine/tree/ProcessWide.h"
#include "framework/bridges/kits/KitSettings.h"
#include "framework/bridges/kits/StandIn.h"

namespace Qel {

namespace {

class StandInTap final : public TapKit
{
public:
    void Init(const std::string&) override { Note("Init for China"); }
    void Init(const std::string&, bool isCn, bool) override { Note(isCn ? "Init for China" : "Init"); }

    Task<std::string> Login() override
    {
        StandIn::Announce("TapTap");
        // With a silent kit the coroutine stays here, so the caller gets neither a token nor an
        // exception and needs a time limit of its own.
        co_await Answered();
        if (settings.signIn == KitSettings::SignIn::Cancel)
            throw TapException(TapException::cancelled, "cancelled");
        if (settings.signIn == KitSettings::SignIn::Fail)
            throw TapException(80000, "the stand-in refuses");
        isSignedIn = true;
        co_return Token();
    }
    Task<std::string> GetAccessToken() override
    {
        co_await Answered();
        if (!isSignedIn)
            throw TapException(80001, "not signed in");
        co_return Token();
    }
    Task<std::optional<Profile>> FetchProfile() override { return GetProfile(); }
    Task<std::optional<Profile>> GetProfile() override
    {
        co_await Answered();
        // Nobody being signed in is an empty result here, while GetAccessToken throws for it.
        if (!isSignedIn)
            co_return std::nullopt;
        co_return Profile{settings.nickName, "", settings.openId, "union-" + settings.openId};
    }
    void Logout() override { isSignedIn = false; }

    Task<bool> UpdateGameAndFailToWebInTapTap(std::string, std::string) override { return NoUpdate("China"); }
    Task<bool> UpdateGameAndFailToWebInTapGlobal(std::string, std::string) override
    {
        return NoUpdate("global");
    }

    void InitPlayTime(const PlayTimeConfig&, PlayTimeHandler given) override { handler = std::move(given); }
    void StartupWithTapTap(const std::string&) override
    {
        StandIn::Announce("TapTap's play-time control");
        // Handler and code are copied now, so a later InitPlayTime does not change this answer.
        // InitPlayTime must have come first, since calling an empty std::function throws.
        StandIn::Answer([handler = handler, code = settings.playTimeCode] { handler(code, ""); });
    }
    void EnterGame() override { Note("EnterGame"); }
    void LeaveGame() override { Note("LeaveGame"); }
    void Exit() override { Note("Exit"); }
    int32_t AgeRange() const override { return settings.ageRange; }
    // Derived from the same setting as the minutes, so the two agree: 30 minutes are 1800 seconds.
    int32_t RemainingTime() const override { return settings.minutesLeft * 60; }
    int32_t RemainingTimeInMinutes() const override { return settings.minutesLeft; }

private:
    static void Note(std::string_view call) { Log::Info("TapTap stand-in: {0}", call); }

    Task<> Answered()
    {
        // Copies of a source share one task: finishing the copy in the lambda completes the task
        // returned below.
        const TaskSource<> source;
        if (settings.signIn == KitSettings::SignIn::Silent)
            unanswered.push_back(source);
        else
            StandIn::Answer([source] { source.Finish(); });
        return source.GetTask();
    }
    static Task<bool> NoUpdate(std::string_view store)
    {
        StandIn::Announce(Format("TapTap's {0} store", store));
        return Tasks::Done(false);
    }
    std::string Token() const { return Json::Object({{"accessToken", settings.accessToken}}).Write(); }

    const KitSettings& settings = KitSettings::Get();
    // Taken from the settings at the start, so a token or profile can be had without a Login, as
    // for a player who signed in on an earlier run.
    bool isSignedIn = settings.signedIn;
    PlayTimeHandler handler;
    std::vector<TaskSource<>> unanswered; // a dropped one would fail its task
};

}

TapKit& TapKit::Get()
{
    return ProcessWide<StandInTap>::Get();
}

}
