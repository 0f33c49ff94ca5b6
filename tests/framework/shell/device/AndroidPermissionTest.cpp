/*
 * Follows one storage permission from the first look at it to a final refusal, with a device whose
 * answer the test can switch. The steps build on each other, because the remembered state is
 * carried from one to the next.
 */
#include "framework/shell/device/AndroidPermission.h"

#include "engine/host/Application.h"
#include "tests/framework/shell/ShellTest.h"

using namespace Qel;
using testing::ElementsAre;
using enum PermissionResult;

namespace {

constexpr auto storage = PermissionDefine::ExternalStorageWrite;

// Installs a device that refuses the storage permission or nothing at all. It changes only what
// the device would answer; the program finds out when it looks again.
void Grant(bool granted)
{
    DeviceSettings settings;
    if (!granted)
        settings.refusedPermissions = {std::string(AndroidPermission::ToPermission(storage))};
    Device::Use(settings);
}

}

TEST_F(ShellTest, APermissionIsAskedForUntilThePlayerHasDecided)
{
    using AndroidPermission::Has;
    using AndroidPermission::Remember;
    Application::Start();
    // The first two returns to the front belong to the program's start.
    Application::Pause(false);
    Application::Pause(false);
    RunFrames(1);

    std::vector<PermissionResult> told;
    const auto note = [&](PermissionResult result) { told.push_back(result); };
    Grant(false);
    AndroidPermission::BindCallback(AndroidPermission::ToDefine("android.permission.WRITE_EXTERNAL_STORAGE"),
                                    note);
    RunFrames(3);
    EXPECT_THAT(told, ElementsAre()) << "its state was not looked at before";

    EXPECT_EQ(Has(storage, Remember::Yes), Try);
    AndroidPermission::Request(storage);
    RunFrames(3);
    EXPECT_THAT(told, ElementsAre(Again));

    // The request is still open after Again, so the return to the front looks once more and tells
    // Ok. That ends it, and a second return tells nothing.
    Grant(true);
    Application::Pause(false);
    RunFrames(1);
    EXPECT_THAT(told, ElementsAre(Again, Ok));
    Application::Pause(false);
    RunFrames(1);
    EXPECT_EQ(told.size(), 2u) << "the request has ended";

    Grant(false);
    EXPECT_EQ(Has(storage, Remember::Yes), Again);
    // Asking with Remember::No turns the refusal into a lasting one. From then on Remember::Yes
    // gives Refuse as well, even after the device grants the permission.
    EXPECT_EQ(Has(storage, Remember::No), Refuse);
    EXPECT_EQ(Has(storage, Remember::Yes), Refuse);
    Grant(true);
    EXPECT_EQ(Has(storage, Remember::Yes), Refuse);
    Device::Use({});
}
