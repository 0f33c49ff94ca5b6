/*
 * Points Manager at the local test server and checks its queries, its log and the way it takes
 * table archives. Manager is static: its settings are read once for all tests here, and a test
 * that changes the domain sets it back. Archives are unpacked into a callback, and the fixture
 * notes each file as "name: content" in the order of arrival.
 */
#include "framework/shell/services/Manager.h"

#include "engine/base/Log.h"
#include "tests/framework/shell/Services.h"
#include "tests/support/TestAssets.h"
#include "tests/support/Tool.h"

#include <gmock/gmock.h>

using namespace Qel;
using testing::ElementsAre;

namespace {

class ManagerTest : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        const TestAssets assets({{"managersettings", AssetKind::Settings,
                                  R"({"authToken": "manager-secret", "roomUrl": "/room", "roomMap": "7",
                                      "userUrl": "/user", "dataUrl": "/data",
                                      "dataVersionUrl": "/data/version", "dataFile": "tables.zip"})"}});
        // The assets exist only until this function returns, so the settings have to be read now;
        // the later tests use what was read.
        Manager::Settings();
        Manager::SetDomain(Services::Get().Host());
    }

    // An archive as the stock tool packs it.
    static std::string Archive()
    {
        const TestFolder folder;
        EXPECT_TRUE(Files::Write(folder / "tables/skill", "one"));
        EXPECT_TRUE(Files::Write(folder / "buff", "two"));
        // The dash makes zip write the archive to its standard output, which RunTool returns, and
        // -q keeps other messages out of it. "buff" is packed before "tables", the order the tests
        // expect from the callback.
        return RunTool("cd " + folder.Path() + " && zip -q -r - buff tables");
    }
    // Puts a version number and an archive where the server finds them. The two are independent,
    // so a test can offer a broken archive under a valid version.
    static void Offer(const std::string& version, const std::string& archive)
    {
        EXPECT_TRUE(Files::Write(Services::Get().data / "version", version));
        EXPECT_TRUE(Files::Write(Services::Get().data / "data.zip", archive));
    }

    // The callback adds to `files` and never clears it, so within a test the list covers all calls
    // so far. It holds `this` and must not outlive the fixture.
    Manager::FileCallback Take()
    {
        return [this](const std::string& name, const std::string& bytes) {
            files.push_back(name + ": " + bytes);
        };
    }
    std::vector<std::string> files;
};

}

TEST_F(ManagerTest, AnswersWithTheResultAndKeepsSecretsOutOfTheLog)
{
    ASSERT_TRUE(Files::Write(Services::Get().data / "empty", ""));
    const Log::Capture log;
    EXPECT_EQ(Wait(Manager::GetRoom("ann")), R"({"id":"ann@7","token":"room-secret"})");
    // Two entries of page 3 are asked for. The "&" in the name has to arrive as part of it and not
    // as the start of another parameter.
    EXPECT_EQ(Wait(Manager::SearchUser("a&b", 2, 3))->Write(), R"(["a&b-3-0","a&b-3-1"])");
    EXPECT_FALSE(Wait(Manager::SearchUser("a", 101, 0))) << "the server refuses";
    EXPECT_FALSE(Wait(Manager::Get(Manager::Url("/status/500"))));
    EXPECT_FALSE(Wait(Manager::Get(Manager::Url("/empty"))));
    EXPECT_FALSE(Wait(Manager::Post(Manager::Url("/echo"), Json::Object()))) << "it says all it got";
    EXPECT_EQ(log.Count("url " + Manager::Url("/status/500") + " fail"), 1u);
    EXPECT_EQ(log.Count("secret"), 0u);

    EXPECT_EQ(Manager::Url("/room"), "http://" + Services::Get().Host() + "/room");
    Manager::SetDomain("https://manager.test");
    EXPECT_EQ(Manager::Url("/room"), "https://manager.test/room");
    Manager::SetDomain(Services::Get().Host());
}

TEST_F(ManagerTest, TakesNewTablesOnceAndTriesAgainAfterAFailure)
{
    // Version 0 counts as nothing new, so even an intact archive isn't taken.
    Offer("0", Archive());
    Wait(Manager::DownloadData(Take()));
    EXPECT_THAT(files, ElementsAre());

    // The first 100 bytes are not a complete archive. Version 3 must not be noted as taken after
    // this failure, or the intact archive offered next under the same number would be passed over.
    Offer("3", Archive().substr(0, 100));
    Wait(Manager::DownloadData(Take()));
    EXPECT_THAT(files, ElementsAre()) << "nothing of a broken archive";

    Offer("3", Archive());
    Wait(Manager::DownloadData(Take()));
    EXPECT_THAT(files, ElementsAre("buff: two", "skill: one"));
    // Now version 3 has been taken, so a second call brings no files and the count stays at two.
    Wait(Manager::DownloadData(Take()));
    EXPECT_EQ(files.size(), 2u);
}

TEST_F(ManagerTest, ReadsThePackagedTables)
{
    const TestFolder folder;
    Folders::SetPackaged(folder.Path());
    // The three tries meet no file, a file that is no archive, and a real one. Only the last
    // returns true and reaches the callback with files.
    EXPECT_FALSE(Manager::LoadDataWithZip(Take()));
    EXPECT_TRUE(Files::Write(Manager::DataZipFile(), "no archive"));
    EXPECT_FALSE(Manager::LoadDataWithZip(Take()));
    EXPECT_TRUE(Files::Write(Manager::DataZipFile(), Archive()));
    EXPECT_TRUE(Manager::LoadDataWithZip(Take()));
    EXPECT_THAT(files, ElementsAre("buff: two", "skill: one"));

    EXPECT_TRUE(Manager::SaveZip(folder / "out", {"tables/skill", "one"}));
    EXPECT_EQ(*Files::Read(folder / "out/tables/skill"), "one");
    // A name that leads out of the target folder is refused, while one with a folder of its own is
    // written with that folder.
    EXPECT_FALSE(Manager::SaveZip(folder / "out", {"../skill", "one"}));
}
