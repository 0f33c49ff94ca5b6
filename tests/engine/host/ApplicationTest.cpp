#include "engine/host/Application.h"

#include "engine/host/Device.h"
#include "engine/tree/Frame.h"
#include "engine/tree/ObjectTree.h"
#include "engine/view/input/Input.h"
#include "engine/view/input/InputEvent.h"

#include <gmock/gmock.h>

#include <thread>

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
    Input::Feed({InputEvent::Kind::KeyDown, int32_t(Key::F9), {}, {}});
    EXPECT_TRUE(Listening::told.empty());
    EXPECT_FALSE(Application::HasQuit());
    Input::BeginFrame();
    Frame::Run();
    EXPECT_TRUE(Application::HasQuit());
    EXPECT_THAT(Listening::told, ElementsAre("pause", "game://invite/7", "quit", "update"));
    EXPECT_EQ(Application::Link(), "game://invite/7");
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
    for (const char* address : {"file:///etc/passwd", "--help", "javascript:alert(1)", "https:", ""})
        EXPECT_FALSE(Application::OpenAddress(address)) << address;
    EXPECT_TRUE(Application::OpenAddress("https://example.com/terms?lang=en&x=$(id)"));
    EXPECT_THAT(opened, ElementsAre("https://example.com/terms?lang=en&x=$(id)"));
    Application::SetBrowser(nullptr);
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
