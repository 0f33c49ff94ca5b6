/*
 * Loads single pages from the packed content, drives them with messages, clicks and typed text,
 * and checks the labels, the events sent out and the pictures drawn. The fixture opens a program
 * without the scenes' own start-up, so Open has to make the page's logic and bind it to the scene
 * before anything else can be sent or clicked. Send, Click and Draw each run frames before they
 * return, so a check right after them sees the result. The sign-in tests build on a fixture that
 * opens the login page and gathers its events in one string.
 */
#include "screens/Screens.h"
#include "engine/base/Clock.h"
#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "engine/host/Application.h"
#include "engine/tree/Classes.h"
#include "engine/tree/Frame.h"
#include "engine/tree/ObjectTree.h"
#include "engine/tree/assets/Scenes.h"
#include "engine/view/ViewContent.h"
#include "engine/view/art/Picture.h"
#include "engine/view/audio/AudioClip.h"
#include "engine/view/input/InputEvent.h"
#include "engine/view/scene/SceneDrawing.h"
#include "engine/view/ui/Interface.h"
#include "engine/view/ui/controls/Toggle.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Canvas.h"
#include "engine/view/ui/layout/Rect.h"
#include "engine/view/window/Screen.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/settings/SoundTools.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/Program.h"
#include "framework/ui/BasePage.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/Widgets.h"
#include "game/terrain/TerrainContent.h"

#include <gmock/gmock.h>

using namespace Qel;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

// The pages as the player sees them: their packed scenes, driven by the program's messages. With the
// environment variable PICTURES the pictures are kept in that folder.
class ScreensTest : public testing::Test
{
protected:
    // Members are built before this body, so the program is already open here. The language is set
    // for each test because some of them end in Chinese.
    ScreensTest() { Localization::Instance().Refresh("English"); }
    ~ScreensTest() override
    {
        // Null in a test that opens no page, such as the one about sounds. The page is destroyed
        // here while the program still exists.
        if (page)
            page->Destroy();
    }

    void Open(const std::string& scene, const std::string& folder = "")
    {
        // Draw may have left another size behind, and the places of clicks depend on it.
        Screen::SetResolution({1280, 720}, false);
        Scenes::Load(folder + scene);
        Run(1);
        page = std::make_unique<BasePage>();
        // The class is found by the scene's name alone: "Login" gives game.Page.LoginPage, and the
        // folder counts only for loading. A name without a class leaves this null.
        std::shared_ptr<NodePage> logic =
            Classes::Make<NodePage, BasePage&>("game.Page." + scene + "Page", *page);
        // Ends only Open, not the test that called it, so later steps of that test still run after
        // a failure.
        ASSERT_TRUE(logic);
        page->RegisterRootPage(logic, logic->InitState());
        page->BindNode(FindRoot());
        Run(2);
    }
    void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            // The page is held by the fixture, so its Update is called by hand after each frame of
            // the program. Pictures are left to Draw, which keeps the other frames cheap.
            program->RunFrame(Program::Drawing::Off);
            if (page)
                page->Update();
        }
    }
    void Send(SystemValue message, const Payload& payload = {})
    {
        page->Send(message, payload);
        Run(1);
    }

    template <class T>
    std::vector<T*> FindBelow() const
    {
        return FindRoot()->Object().FindBelow<T>();
    }
    // The visible ones, from the top of the scene's tree.
    std::string Texts() const
    {
        std::string texts;
        // A bar follows each text, so a search for "|Back|" finds only a whole label. The first
        // text has no bar before it, which is why the start page is checked with StartsWith("Six
        // Borders|").
        for (const ::Label* label : FindBelow<::Label>())
            texts += label->GetText() + "|";
        return texts;
    }
    void Click(const std::string& text)
    {
        for (const ::Label* label : FindBelow<::Label>())
            if (label->GetText() == text)
                return ClickAt(label->Object().Find<::Rect>()->ToPixels({}));
        FAIL() << text << " is not on the screen";
    }
    void ClickAt(Vec2f pixel)
    {
        // Press and release get a frame each, and one more follows for what they set off, so a
        // click takes three frames.
        for (const auto kind : {InputEvent::Kind::ButtonDown, InputEvent::Kind::ButtonUp})
        {
            Input::Feed({kind, 0, {pixel.x, pixel.y, 0}, {}});
            Run(1);
        }
        Run(1);
    }

    // At this size, after everything has come to rest.
    Picture Draw(const std::string& name, Vec2i size = {1280, 720})
    {
        // The size stays set after the call, for the clicks that follow as well.
        Screen::SetResolution(size, false);
        Run(30);
        Picture picture = program->TakePicture();
        // Only the file depends on the variable; the picture is taken and returned either way, so
        // a test can compare its pixels.
        if (const char* folder = std::getenv("PICTURES"))
            EXPECT_TRUE(Files::Write(std::string(folder) + "/" + name + ".png", WritePng(picture)));
        return picture;
    }

    // Declared before the page, so that it is destroyed after it. The seed is fixed, but no step
    // is given, so the test that compares pictures sets its own.
    const std::unique_ptr<Program> program =
        *Program::Open({.registerClasses = Register, .seed = 1, .packaged = BUILD_FOLDER "/packaged"});
    std::unique_ptr<BasePage> page;

private:
    // Not the scenes' spaces: they would start the whole program.
    static void Register()
    {
        ViewContent::Register();
        Widgets::Register();
        TerrainContent::Register();
        Screens::Register();
    }
    // Needs a loaded scene with a canvas, and takes the first one as the page's root.
    static NodeHelper* FindRoot() { return ::Canvas::All().front()->Object().Find<NodeHelper>(); }
};

TEST_F(ScreensTest, TheStartShowsHowFarItIs)
{
    Open("Start");
    const SystemMessage& ids = SystemMessage::Ids();
    EXPECT_THAT(Texts(), StartsWith("Six Borders|"));

    Send(ids.InitApp, 1);
    Send(ids.InitAppKey, "appFinish");
    Send(ids.InitApp, 2);
    EXPECT_THAT(Texts(), HasSubstr("|Checked for a new version|"));

    Send(ids.InitAppKey, "resourceDownload");
    // In bytes: 139041178 / 1048576 is 132.6 MB, and the 0.635 sent next makes 84.2 of them.
    page->state.Set("resourceSize", 139041178);
    Send(ids.InitResource, 0.635f);
    EXPECT_THAT(Texts(), HasSubstr("|Downloading maps|84.2 of 132.6 MB|"));
    EXPECT_THAT(Texts(), Not(HasSubstr("Checked")));
    Draw("start-en");
    Draw("start-en-wide", {2400, 1080});
    Localization::Instance().Refresh("中文");
    page->state.Set("title", "六境");
    page->RefreshUI();
    Draw("start-zh");
    Draw("start-zh-wide", {2400, 1080});

    Send(ids.InitAppKey, "resourceFinish");
    Send(ids.InitApp, 4);
    EXPECT_THAT(Texts(), HasSubstr("|地图下载完成|"));
}

// Opens the login page and writes each guest login, platform login and jump into one string, each
// ended by a semicolon. One comparison thus checks which events came, how often and in what order.
class SignInTest : public ScreensTest
{
protected:
    SignInTest()
    {
        Open("Login");
        const SystemEvent& ids = SystemEvent::Ids();
        page->On(ids.GuestLogin, [this] { heard += "guest;"; });
        page->On(ids.AuthLogin, [this](int32_t platform) { heard += Format("{0};", platform); });
        page->On(ids.JumpScene, [this](const std::string& scene) { heard += scene + ";"; });
    }
    // As on a phone that has every platform.
    void OfferAll()
    {
        Send(SystemMessage::Ids().Authorized, false);
        for (const char* key : {"tokenShow", "weachatShow", "facebookShow", "taptapShow", "needPrivacy"})
            page->state.Set(key, true);
        page->RefreshUI();
        Run(2);
    }

    std::string heard;
};

TEST_F(SignInTest, EachWayIsReported)
{
    EXPECT_THAT(Texts(), Not(HasSubstr("Choose how to play")));
    Draw("sign-in-waiting");
    OfferAll();
    for (const char* way : {"Play as guest", "TapTap", "WeChat", "Facebook"})
        Click(way);
    // TapTap, WeChat and Facebook are reported by the numbers 9, 2 and 3, in the order of the
    // clicks.
    EXPECT_EQ(heard, "guest;9;2;3;");

    Draw("sign-in-en");
    Draw("sign-in-en-wide", {2400, 1080});
    // Goes back to 1280x720 before the next click, and writes over the first picture of this name.
    Draw("sign-in-en");
    // The label shows the language in use, and a click on it brings the Chinese texts.
    Click("English");
    EXPECT_THAT(Texts(), HasSubstr("|游客登录|"));
    Draw("sign-in-zh");
    Draw("sign-in-zh-wide", {2400, 1080});
}

TEST_F(SignInTest, NothingBeginsWithoutConsent)
{
    page->state.Set("needPrivacy", true);
    Click("Start");
    EXPECT_THAT(Texts(), HasSubstr("|Please accept the User Agreement"));
    // Ticking the box is enough to take the reminder away; Start is not clicked again.
    ClickAt(FindBelow<::Toggle>()[0]->Object().Find<::Rect>()->ToPixels({}));
    EXPECT_THAT(Texts(), Not(HasSubstr("Please accept")));
}

TEST_F(SignInTest, ATokenIsTypedAndMistakesAreTold)
{
    OfferAll();
    Click("Use a token");
    EXPECT_THAT(Texts(), Not(HasSubstr("Play as guest")));
    Click("Type your token");
    // The text goes to the field that the click before has chosen. The page's state holds it as
    // typed, while no label may show it.
    Input::Feed({InputEvent::Kind::Text, 0, {}, "secret"});
    Run(2);
    EXPECT_EQ(page->state["userToken"].ToText(), "secret");
    EXPECT_THAT(Texts(), Not(HasSubstr("secret")));

    Send(SystemMessage::Ids().AutoLogin, "secret");
    EXPECT_THAT(Texts(), HasSubstr("|Signing in|"));
    Send(SystemMessage::Ids().AppNeedLogin);
    EXPECT_THAT(Texts(), HasSubstr("|That sign-in did not work"));

    Send(SystemMessage::Ids().CorvaneError, "The token is too old");
    Run(1);
    EXPECT_THAT(Texts(), HasSubstr("|The token is too old|"));
    Draw("token-en");
    Click("Back");
    EXPECT_THAT(Texts(), HasSubstr("|Play as guest|"));
}

TEST_F(SignInTest, ConsentIsGivenAndItsTextsOpen)
{
    std::string opened;
    // The handler refers to a local string, so it has to be taken away again before the test ends.
    Application::SetBrowser([&](const std::string& address) {
        opened = address;
        return true;
    });
    OfferAll();
    const ::Label* sentence = nullptr;
    for (const ::Label* label : FindBelow<::Label>())
        if (label->GetText().starts_with("I have read"))
            sentence = label;
    ASSERT_TRUE(sentence);
    // Finds the pixel of a character through the label's layout, so the click follows the sentence
    // wherever it is wrapped. The index has to exist: a word that find() misses would point past
    // the end.
    const auto clickOn = [&](size_t character) {
        const TextLayout::Character& place = sentence->Layout().Characters()[character];
        ClickAt(sentence->Object().Find<::Rect>()->ToPixels({place.x + 2, place.y - 10}));
    };
    // The first character belongs to neither link, so nothing may open.
    clickOn(0);
    EXPECT_EQ(opened, "");
    clickOn(sentence->GetText().find("Agreement"));
    EXPECT_THAT(opened, EndsWith("/agreement"));
    clickOn(sentence->GetText().find("Privacy"));
    EXPECT_THAT(opened, EndsWith("/privacy"));
    Application::SetBrowser(nullptr);

    const ::Toggle* agreed = FindBelow<::Toggle>()[0];
    // The first click ticks the box and the second clears it; the page's state and the toggle have
    // to agree both times.
    for (const bool expected : {true, false})
    {
        ClickAt(agreed->Object().Find<::Rect>()->ToPixels({}));
        EXPECT_EQ(page->state["privacyConfirm"].ToBool(), expected);
        EXPECT_EQ(agreed->IsOn(), expected);
    }
}

TEST_F(ScreensTest, EachSoundIsThereShortAndClean)
{
    for (const EnumName& type : NamesOf(SoundType()).subspan(1))
    {
        SCOPED_TRACE(type.name);
        const AudioClip* clip = Assets::Load<AudioClip>(SoundTools::Get(SoundType(type.value)));
        ASSERT_TRUE(clip);
        EXPECT_LE(clip->Seconds(), 1.2f);
        const std::vector<int16_t>& samples = clip->GetSound()->samples;
        const auto [lowest, highest] = std::ranges::minmax(samples);
        // The peak is taken as an int, so that -32768 becomes 32768 and fails the upper bound
        // instead of overflowing. Sound that is too quiet or touches a limit is refused.
        EXPECT_THAT(std::max<int>(-lowest, highest),
                    testing::AllOf(testing::Gt(4000), testing::Lt(INT16_MAX)));
        EXPECT_LT(std::abs(samples.front()) + std::abs(samples.back()), 100) << "it would click";
    }
}

TEST_F(ScreensTest, TheSameInputGivesTheSamePicture)
{
    const auto play = [this] {
        Clock::SetStep(1.0 / 60);
        Open("Login");
        std::string heard;
        page->On(SystemEvent::Ids().GuestLogin, [&] { heard += "guest;"; });
        Send(SystemMessage::Ids().Authorized, false);
        Run(1);
        for (const char* text : {"Play as guest", "Play as guest", "English"})
            Click(text);
        Picture picture = Draw("played");
        // The handler above refers to the local string, so the page goes before the string does.
        page->Destroy();
        // The last click left the texts in Chinese, and the second run looks for "Play as guest"
        // again.
        Localization::Instance().Refresh("English");
        return std::pair(heard, std::move(picture.pixels));
    };
    const auto first = play();
    EXPECT_EQ(first.first, "guest;guest;");
    // Compares the events and all pixels of a second run with those of the first.
    EXPECT_TRUE(first == play());
}
