/*
 * Checks the start of the social kits, sign-in, sharing and the TapTap play time control.
 * SocialRun sets up settings and a scripted Android class whose answers each test can replace, and
 * the TapTap outcomes come from KitSettings. The tests call SocialManager, run frames until its
 * tasks are done, and compare the answers with the player and the real name record left behind.
 * Init has to be done before the other calls, as it decides which platforms count as installed.
 */
#include "framework/bridges/social/SocialManager.h"

#include "framework/bridges/social/TapTap.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "tests/framework/bridges/BridgesTest.h"

using namespace Qel;
using namespace SocialManager;

namespace {

// In these scripts "$0", "$1" and so on stand for the arguments of the call being answered,
// counted from zero.
const std::string registers = R"({"calls": {"onRegister": ["$0", true, true, true, false, false]}})";

class SocialRun : public KitRun
{
public:
    // The failure text of updateData serves as a marker: it shows up in the log when the call has
    // reached the Android class. Both parameters are JSON pasted into the script, so they must be
    // valid JSON objects.
    explicit SocialRun(std::string_view authorize = "{}", std::string_view registration = registers)
        : KitRun(
              {{"SocialSettings", R"({"WechatAppKey": "w", "GoogleAppId": "g"})"},
               {"TapTapSettings", R"({"ClientId": "c"})"}},
              Format(
                  R"({"com.tavrix.social.SocialSDK": {"bindCallback": {}, "register": {0}, "authorize": {1},
                     "submitLeaderboard": {"calls": {"onLeaderboard": ["$0", "$2", "$1"]}},
                     "directShare": {"calls": {"onShare": ["$0", 200, "$1"]}}, "updateData": {"fails": "the profile arrived"} } })",
                  registration, authorize))
    {
    }
};

}

TEST(SocialManager, RegistersWhatIsConfiguredAndAllowed)
{
    const SocialRun run;
    // Allowed is not enough, and neither is configured. Facebook and Steam are allowed but do not
    // come up, while GooglePlay has settings but is not allowed here.
    BindAllow({Platform::Wechat, Platform::Facebook, Platform::TapIo, Platform::Steam, Platform::Token});
    run.Await(Init());
    std::vector<Platform> installed;
    // The numbers are tried in rising order, which is also the order that ElementsAre expects.
    for (int32_t number = 0; number <= 10; number++)
        if (IsInstall(Platform(number)))
            installed.push_back(Platform(number));
    EXPECT_THAT(installed, testing::ElementsAre(Platform::Token, Platform::Wechat, Platform::TapIo));
    EXPECT_FALSE(CanAuth(Platform::Token));
    // Starting a second time is an error, and it shows at the latest when the task's result is
    // taken.
    EXPECT_THROW(run.Await(Init(false)), std::logic_error);

    const Answer ranked = run.Await(SubmitLeaderboard("wins", 7, Platform::Wechat));
    EXPECT_EQ(Format("{0} {1}", ranked.code, ranked.errorMsg), "7 wins")
        << "the stand-in echoes its arguments";
    // An installed platform without the feature answers "no support"; one that is not installed
    // answers "no install", as Facebook does below.
    EXPECT_EQ(run.Await(AddAchievement("first", 1, Platform::Wechat)).errorMsg, "no support");
    EXPECT_EQ(run.Await(SubmitLeaderboard("wins", 7, Platform::TapIo)).errorMsg, "no support");
    EXPECT_EQ(run.Await(DirectShare(Platform::Wechat, {"victory", {}, {}, {}, {}})).errorMsg, "victory");
    EXPECT_EQ(run.Await(DirectShare(Platform::Facebook, {})).errorMsg, "no install");
    // Both platforms are given the data, but the marker may appear once only, since Facebook is
    // not installed.
    for (const Platform platform : {Platform::Wechat, Platform::Facebook})
        UpdateData({{"level", "3"}, {"legion", std::nullopt}}, platform);
    Frame::Run();
    EXPECT_EQ(run.log.Count("the profile arrived"), 1u);
    run.Await(Logout(Platform::Wechat)); // the call fails, and is answered all the same
}

TEST(SocialManager, ASlowKitDoesNotStopTheStartAndStillCounts)
{
    // The kit answers after 8 seconds. Init must be done before that, without GooglePlay, and the
    // late answer must still install it by second 10.
    const SocialRun run("{}",
                        R"({"calls": {"onRegister": ["$0", true, false, false, false, false]}, "after": 8})");
    Clock::SetStep(0.5);
    const Task<> init = Init();
    while (!init.IsDone())
        Frame::Run();
    EXPECT_FALSE(IsInstall(Platform::GooglePlay));
    while (Clock::RealTime() < 10)
        Frame::Run();
    EXPECT_TRUE(IsInstall(Platform::GooglePlay));
}

TEST(SocialManager, OnlyAWholeSuccessInTimeSignsIn)
{
    // In the first case the lists are paired by position: code=a, an empty state, then code=b,
    // which replaces the first code. Two names with three values are refused as a whole, and so
    // are a code other than 200, an answer after 130 seconds and a failing call.
    const std::pair<const char*, Message> cases[] = {
        {R"({"calls": {"onAuth": ["$0", 200, "code,state,code", "a,,b"]}})", {{"code", "b"}, {"state", ""}}},
        {R"({"calls": {"onAuth": ["$0", 401, "code", "a"]}})", {}},
        {R"({"calls": {"onAuth": ["$0", 200, "name,openId", "a,b,c"]}})", {}},
        {R"({"calls": {"onAuth": ["$0", 200, "code", "a"]}, "after": 130})", {}},
        {R"({"fails": "no"})", {}},
    };
    for (const auto& [authorize, message] : cases)
    {
        const SocialRun run(authorize);
        run.RunOut(Init());
        EXPECT_EQ(run.RunOut(Authorize(Platform::Wechat)).code == SUCCESS, !message.empty()) << authorize;
        // Runs past the answer due after 130 seconds, to show that it signs nobody in once
        // Authorize has given up.
        while (Clock::RealTime() < 140)
            Frame::Run();
        EXPECT_EQ(LocalPlayer() ? LocalPlayer()->message : Message(), message) << authorize;
    }
}

TEST(TapTap, SignsInOrAnswersThatItDidNot)
{
    using SignIn = KitSettings::SignIn;
    for (const SignIn outcome : {SignIn::Accept, SignIn::Cancel, SignIn::Fail, SignIn::Silent})
    {
        const SocialRun run;
        KitSettings::Get().signIn = outcome;
        run.Await(Init());
        // The tasks have different result types, hence the generic lambda. Only the silent kit
        // needs the clock to run until a time limit ends the wait.
        const auto wait = [outcome](auto task) {
            return outcome == SignIn::Silent ? KitRun::RunOut(task) : KitRun::Await(task);
        };
        EXPECT_FALSE(wait(SilenceLogin(Platform::TapCn)));
        EXPECT_EQ(wait(Authorize(Platform::TapCn)).code, outcome == SignIn::Accept ? SUCCESS : 0);
        // An accepted sign-in can be picked up again without asking the player. Before it, and
        // after the logout below, there is nothing to pick up.
        EXPECT_EQ(wait(SilenceLogin(Platform::TapCn)).has_value(), outcome == SignIn::Accept);
        EXPECT_EQ(LocalPlayer().has_value(), outcome == SignIn::Accept);
        wait(Logout(Platform::TapCn));
        EXPECT_FALSE(wait(SilenceLogin(Platform::TapCn)));
    }
}

TEST(TapTap, ThePlayTimeControlWritesTheRealNameRecord)
{
    // Each expected text is the answer's code followed by NeedReal, IsUnderAge, IsMoreTime and
    // Duration. With code 500 an age range of 15 counts as under age and 16 does not; code 1030
    // marks the player under age even at 18, and 1050 sets IsMoreTime instead. Outside China the
    // control does not start, and the code is 0.
    const std::tuple<bool, int32_t, int32_t, const char*> cases[] = {
        {true, 500, 16, "200 False False False 60"}, {true, 500, 15, "200 False True False 60"},
        {true, 1030, 18, "200 False True False 60"}, {true, 1050, 18, "200 False False True 60"},
        {true, 9002, 18, "0 True False False 0"},    {false, 500, 18, "0 True True True 0"}};
    for (const auto& [isChina, code, age, expected] : cases)
    {
        const SocialRun run;
        KitSettings::Get().signedIn = true;
        KitSettings::Get().playTimeCode = code;
        KitSettings::Get().ageRange = age;
        // The record belongs to AuthConnect and not to the run, so it is emptied before each case.
        Corvane::Logic::AuthConnect::SetRealStatus({});
        run.Await(Init());
        TapTap::TapTap::Init(isChina);
        TapTap::TapTap::Login();
        EXPECT_EQ(run.log.Count("EnterGame"), size_t(isChina));

        std::string told = std::to_string(run.Await(Real(Platform::TapCn)).code);
        // No frame runs before the comparison, so the callback has to be called within this call.
        Corvane::Logic::AuthConnect::GetRealStatus([&told](const Corvane::Logic::RealInfo& info) {
            told +=
                Format(" {0} {1} {2} {3}", info.NeedReal, info.IsUnderAge, info.IsMoreTime, info.Duration);
        });
        EXPECT_EQ(told, expected);
        EXPECT_FALSE(run.Await(TapTap::Update::NeedUpdate(isChina)));
    }
}
