/*
 * Checks how the application passes on notices from outside, which addresses it hands to a
 * browser, and what the device answers. Links, quitting and keys are only noted when they arrive,
 * also from another thread; Input::BeginFrame and then Frame::Run hand them out in a fixed order,
 * before the updates. The browser and the device settings are global, so the tests put them back.
 */
#include "engine/host/Application.h"

#include "engine/host/Device.h"
#include "engine/tree/Frame.h"
#include "engine/tree/ObjectTree.h"
#include "engine/view/input/Input.h"
#include "engine/view/input/InputEvent.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>

#include <fstream>
#include <thread>
#include <unistd.h>

using testing::ElementsAre;

namespace {

struct Listening : Component
{
    static inline std::vector<std::string> told;
    void OnPause(bool paused) override { told.push_back(paused ? "pause" : "resume"); }
    void OnQuit() override { told.push_back("quit"); }
    void OnUpdate() override { told.push_back("update"); }
};

}

TEST(Application, NoticesComeFirstInTheFrame)
{
    Application::Start();
    SceneObject* object = SceneObject::New("a");
    object->Add<Listening>();
    const Connection subscription =
        Application::LinkOpened().Add([](const std::string& link) { Listening::told.push_back(link); });
    std::thread([] {
        Application::OpenLink("game://invite/7");
        Application::Quit();
    }).join();
    // Fed last, yet its pause is told first: the order of the notices does not follow their
    // arrival.
    Input::Feed({InputEvent::Kind::KeyDown, int32_t(Key::F9), {}, {}});
    EXPECT_TRUE(Listening::told.empty());
    EXPECT_FALSE(Application::HasQuit());
    Input::BeginFrame();
    Frame::Run();
    EXPECT_TRUE(Application::HasQuit());
    EXPECT_THAT(Listening::told, ElementsAre("pause", "game://invite/7", "quit", "update"));
    EXPECT_EQ(Application::Link(), "game://invite/7");

    // Whoever pressed the key by mistake plays on with his next click.
    for (const int button : {0, 1})
    {
        Application::Pause(true);
        // Pause only takes note too, so "pause" is still told by the next frame, followed by the
        // "resume" that the button press brings.
        Listening::told.clear();
        for (const auto kind : {InputEvent::Kind::ButtonDown, InputEvent::Kind::ButtonUp})
        {
            Input::Feed({kind, button, {}, {}});
            Input::BeginFrame();
            Frame::Run();
        }
        EXPECT_THAT(Listening::told, ElementsAre("pause", "resume", "update", "update")) << button;
    }
    object->DestroyNow();
    Frame::Run();
}

TEST(Application, OnlyWebAddressesReachTheBrowser)
{
    std::vector<std::string> opened;
    Application::SetBrowser([&](const std::string& address) {
        opened.push_back(address);
        return true;
    });
    // A web scheme alone is not enough: "https:" has no host. A program started with "--help"
    // could read it as an option.
    for (const char* address : {"file:///etc/passwd", "--help", "javascript:alert(1)", "https:", ""})
        EXPECT_FALSE(Application::OpenAddress(address)) << address;
    EXPECT_TRUE(Application::OpenAddress("https://example.com/terms?lang=en&x=$(id)"));
    EXPECT_THAT(opened, ElementsAre("https://example.com/terms?lang=en&x=$(id)"));
    Application::SetBrowser(nullptr);
}

TEST(Application, TheBrowserKeepsNothingOfTheGameOpen)
{
    const TestFolder folder;
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    // The script stands in for the browser and tries to write to the pipe by its number, which
    // works only if the child has inherited that end. A plain pipe stays open across exec unless
    // somebody closes it.
    std::ofstream(folder / "xdg-open") << "#!/bin/sh\necho kept > /proc/self/fd/" << ends[1] << "\n";
    std::filesystem::permissions(folder / "xdg-open", std::filesystem::perms::owner_all);
    const std::string path = getenv("PATH");
    setenv("PATH", folder.Path().c_str(), true);
    EXPECT_TRUE(Application::OpenAddress("https://example.com"));
    setenv("PATH", path.c_str(), true);

    // With this end closed, read returns 0 only when no other process holds one; a kept end would
    // yield a letter or make read wait.
    close(ends[1]);
    char letter;
    EXPECT_EQ(read(ends[0], &letter, 1), 0);
    close(ends[0]);
}

TEST(Device, AnswersFromItsSettings)
{
    DeviceSettings settings;
    settings.language = "zh";
    settings.refusedPermissions = {"android.permission.CAMERA"};
    Device::Use(settings);
    EXPECT_EQ(Device::Language(), "zh");
    EXPECT_TRUE(Device::HasPermission("android.permission.WRITE_EXTERNAL_STORAGE"));
    EXPECT_FALSE(Device::HasPermission("android.permission.CAMERA"));
    Device::Use({});
    EXPECT_EQ(Device::Language().size(), 2u);
    EXPECT_FALSE(Device::Model().empty());
}
