/*
 * Stores and reads secrets with no usable keyring. The first test has no working session bus, the
 * second a SilentBus, which either ignores the handshake or completes it and then ignores the
 * questions. Read can answer with an error, while Get gives a plain text. The tests set the data
 * folder and the bus address for the whole process and so clear both at the end.
 */
#include "engine/base/files/Credentials.h"

#include "engine/base/files/Files.h"
#include "tests/support/TestFolder.h"

#include <array>
#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <thread>
#include <unistd.h>

namespace {

// The bus of a desktop whose secret service is busy: no question is ever answered. It may let the program in.
class SilentBus
{
public:
    // Listens before the thread starts, so a client can connect as soon as the constructor
    // returns.
    SilentBus(const std::string& path, bool letsIn) : letsIn(letsIn)
    {
        sockaddr_un address = {.sun_family = AF_UNIX, .sun_path = {}};
        // One byte less than the room, so the path keeps its closing zero.
        path.copy(address.sun_path, sizeof address.sun_path - 1);
        EXPECT_EQ(bind(door, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        EXPECT_EQ(listen(door, 1), 0);
        host = std::thread([this] { LetIn(); });
    }
    ~SilentBus()
    {
        // Shutting down wakes the thread from accept or read; the descriptors are closed only
        // after join, so it can't use a number given to something else.
        shutdown(door, SHUT_RDWR);
        shutdown(line, SHUT_RDWR);
        host.join();
        close(line);
        close(door);
    }

private:
    void LetIn()
    {
        using namespace std::string_view_literals;
        // The first match wins, so "AUTH EXTERNAL" must stand before "AUTH", which it contains.
        // The sv keeps the zeros within the last answer; a plain literal would end at the first.
        constexpr std::pair<std::string_view, std::string_view> answers[] = {
            {"AUTH EXTERNAL", "DATA\r\n"},
            {"AUTH", "REJECTED EXTERNAL\r\n"},
            {"DATA", "OK 00000000000000000000000000000000\r\n"},
            {"NEGOTIATE_UNIX_FD", "ERROR\r\n"},
            {"Hello", "l\2\1\1\x9\0\0\0\1\0\0\0\xf\0\0\0" // a reply with one text
                      "\5\1u\0\1\0\0\0\x8\1g\0\1s\0\0\4\0\0\0:1.1\0"sv}};
        line = accept(door, nullptr, nullptr);
        std::array<char, 1000> heard;
        for (ssize_t size; (size = read(line, heard.data(), heard.size())) > 0;)
            for (const auto& [question, answer] : answers)
                if (letsIn &&
                    std::string_view(heard.data(), size_t(size)).find(question) != std::string_view::npos)
                {
                    EXPECT_GT(write(line, answer.data(), answer.size()), 0);
                    break;
                }
    }

    const bool letsIn;
    const int door = socket(AF_UNIX, SOCK_STREAM, 0);
    // Set by the thread and read by the destructor.
    std::atomic<int> line = -1;
    std::thread host;
};

}

TEST(Credentials, StayInAPrivateFileWithoutADesktop)
{
    const TestFolder folder;
    Folders::SetData(folder.Path());
    // No address at all, then one where nothing listens.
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
    // The keyring had this one at an earlier start.
    ASSERT_TRUE(Files::Write(folder / "credentials/guestToken.keyring", ""));
    // The marker makes Read fail while no keyring is in reach; Set with an empty text makes it
    // succeed again.
    EXPECT_FALSE(Credentials::Read("guestToken"));
    ASSERT_TRUE(Credentials::Set("guestToken", ""));
    EXPECT_TRUE(Credentials::Read("guestToken"));
    unsetenv("DBUS_SESSION_BUS_ADDRESS");
    Folders::SetData("");
}

TEST(Credentials, ABusyKeyringIsAnErrorAndNotAnEmptyText)
{
    for (const bool letsIn : {false, true})
    {
        const TestFolder folder;
        Folders::SetData(folder.Path());
        // Declared after folder, so it is gone before folder is.
        const SilentBus bus(folder / "bus", letsIn);
        setenv("DBUS_SESSION_BUS_ADDRESS", ("unix:path=" + (folder / "bus")).c_str(), 1);
        EXPECT_FALSE(Credentials::Read("guestToken"));
        // What is new is safe all the same, also when the program is about to end.
        std::stop_source end;
        end.request_stop();
        ASSERT_TRUE(Credentials::Set("guestToken", "secret", end.get_token()));
        EXPECT_EQ(Credentials::Get("guestToken"), "secret");
    }
    unsetenv("DBUS_SESSION_BUS_ADDRESS");
    Folders::SetData("");
}
