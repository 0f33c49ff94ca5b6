/*
 * Downloads packages from the local test server into a temporary data folder and hands one over to
 * the device. While the slow download runs, a second one is refused; once it has finished, the
 * next may start.
 */
#include "framework/shell/device/AndroidDownload.h"

#include "engine/base/Log.h"
#include "engine/host/Device.h"
#include "tests/framework/shell/Services.h"

#include <gmock/gmock.h>

using namespace Qel;

TEST(AndroidDownload, StoresOnePackageAtATimeAndHandsItOver)
{
    const TestFolder folder;
    Folders::SetData(folder.Path());
    ASSERT_TRUE(Files::Write(Services::Get().data / "six:borders 2.apk", "package"));
    const Log::Capture log;
    const auto slow = AndroidDownload::Download(Services::Get().Address("/slow"));
    EXPECT_FALSE(Wait(AndroidDownload::Download(Services::Get().Address("/status/200"))));
    EXPECT_EQ(*Files::Read(Wait(slow).value()), "slow");

    // The file name comes from the undecoded path: the colon and the percent sign drop out, the
    // digits of "%20" stay, and the query is left off.
    const auto file =
        Wait(AndroidDownload::Download(Services::Get().Address("/six:borders%202.apk?token=secret")));
    ASSERT_TRUE(file);
    EXPECT_EQ(*file, folder / "packages/sixborders202.apk");
    EXPECT_EQ(*Files::Read(*file), "package");

    // A transfer that breaks off leaves no partial file, so only the two complete packages are in
    // the folder.
    EXPECT_FALSE(Wait(AndroidDownload::Download(Services::Get().Address("/cut"))));
    EXPECT_EQ(Files::List(folder / "packages").size(), 2u);
    EXPECT_EQ(AndroidDownload::Process(), 0);
    EXPECT_EQ(log.Count("secret"), 0u);

    AndroidDownload::Install(*file);
    EXPECT_EQ(Device::InstalledPackage(), *file);
    Device::Use({});
}
