#include "engine/base/files/Credentials.h"

#include "engine/base/files/Files.h"
#include "tests/support/TestFolder.h"

#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>

TEST(Credentials, StayInAPrivateFileWithoutADesktop)
{
    const TestFolder folder;
    Folders::SetData(folder.Path());
    for (const char* bus : {"", "unix:path=/nowhere"})
    {
        *bus ? setenv("DBUS_SESSION_BUS_ADDRESS", bus, 1) : unsetenv("DBUS_SESSION_BUS_ADDRESS");
        EXPECT_EQ(Credentials::Get("userToken"), "");
        ASSERT_TRUE(Credentials::Set("userToken", "secret"));
        EXPECT_EQ(Credentials::Get("userToken"), "secret");
        EXPECT_EQ(std::filesystem::status(folder / "credentials/userToken").permissions(),
                  std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
        ASSERT_TRUE(Credentials::Set("userToken", ""));
        EXPECT_EQ(Credentials::Get("userToken"), "");
    }
    unsetenv("DBUS_SESSION_BUS_ADDRESS");
    Folders::SetData("");
}
