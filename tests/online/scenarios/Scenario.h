#pragma once

#include "engine/base/files/Files.h"
#include "engine/base/files/Pack.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "tests/framework/client/StandIn.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <list>

// Polls until the condition holds. The limit is only there to end a test that has failed.
inline void WaitUntil(const std::string& what, const std::function<bool()>& condition)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(120);
    for (; !condition(); std::this_thread::sleep_for(std::chrono::milliseconds(20)))
        if (std::chrono::steady_clock::now() > end)
            throw std::runtime_error("waited in vain for " + what);
}

// One process of the game in a folder of its own. online/puppet/main.cpp lists the lines that it takes.
class OnlinePlayer
{
public:
    explicit OnlinePlayer(std::string folder) : folder(std::move(folder)) { Start(); }

    // With the data that the last process left.
    void Start() { process.emplace(std::filesystem::relative(folder + "/puppet", BUILD_FOLDER "/peers")); }
    void Kill() { process.reset(); }
    // False after a sanitizer's report.
    bool Finish() { return !process || process->Finish(); }

    std::string Ask(const std::string& line) const
    {
        const Json answer = Json::ParseOrMissing(process->Ask(line));
        if (!answer.IsText())
            throw std::runtime_error(folder + " has crashed at: " + line);
        return answer.ToText();
    }
    Json State(const std::string& path) const { return Json::ParseOrMissing(Ask("state " + path)); }

    // Repeats the line until its answer matches.
    void Await(const std::string& line, const testing::Matcher<std::string>& wanted) const
    {
        std::string answer;
        try
        {
            WaitUntil(Format("{0}: {1} {2}", folder, line, testing::DescribeMatcher<std::string>(wanted)),
                      [&] { return wanted.Matches(answer = Ask(line)); });
        }
        catch (const std::runtime_error& error)
        {
            throw std::runtime_error(Format("{0}; the last answer was: {1}", error.what(), answer));
        }
    }
    void AwaitScene(const std::string& scene) const { Await("scene", scene); }
    void AwaitText(const std::string& text) const { Await("texts", testing::HasSubstr(text)); }
    // Waits until the control can be clicked. One that is still sliding in may be missed: where that matters,
    // use ClickUntil.
    void Click(const std::string& key, int row = 0) const { Await(Format("click {0} {1}", key, row), "ok"); }
    void ClickText(const std::string& text) const { Await("clicktext " + text, "ok"); }
    // Only for a click that does no harm twice.
    void ClickUntil(const std::string& key, const std::string& line,
                    const testing::Matcher<std::string>& wanted) const
    {
        WaitUntil(Format("{0}: {1} after clicks on {2}", folder, line, key), [&] {
            Ask("click " + key);
            return wanted.Matches(Ask(line));
        });
    }
    // One click, for what must not be done twice: it waits until the view is at rest.
    void Press(const std::string& text) const
    {
        AwaitText(text + "|");
        Ask("settle");
        ClickText(text);
    }
    // Closes the page or popup that the flag shows: that pixel is the back button, or beside the popup.
    void Back(const std::string& flag) const
    {
        Ask("settle");
        Ask("drag 72,664 72,664");
        Await("state " + flag, "false");
        Ask("settle");
    }

    const std::string folder;

private:
    std::optional<Peer> process;
};

// The stand-in servers on free ports, with the online edition's content, and players for them. Each player
// leaves its log and a last picture in "online-runs/" of the build folder when the test fails or PICTURES is
// set.
class Scenario : public testing::Test
{
protected:
    Scenario()
    {
        // A puppet that has crashed must fail its test, not end all of them.
        std::signal(SIGPIPE, SIG_IGN);
        std::filesystem::create_directories(folder + "/packaged");
        std::filesystem::copy(edition + "/packaged", folder + "/packaged",
                              std::filesystem::copy_options::recursive);
        MoveContentServer();
    }

    void TearDown() override
    {
        EXPECT_EQ(servers.Faults(), "");
        EXPECT_THAT(servers.Log("kind=unhandled"), testing::IsEmpty());
        const bool isKept = HasFailure() || std::getenv("PICTURES");
        for (OnlinePlayer& player : players)
        {
            try
            {
                if (isKept)
                    player.Ask("picture " + player.folder + "/last.png");
            }
            catch (const std::exception&)
            {
            }
            EXPECT_TRUE(player.Finish()) << player.folder;
        }
        if (!isKept && !HasFailure())
            std::filesystem::remove_all(folder);
    }

    enum class SignIn
    {
        ByHand,
        ByToken // as the stand-in's player of that name
    };
    // Only a player in the environment "local" computes the server's tasks.
    OnlinePlayer& AddPlayer(const std::string& name, SignIn signIn = SignIn::ByToken,
                            const std::string& environment = "local")
    {
        const std::string own = folder + "/" + name;
        const auto write = [&own](const std::string& file, const Json& json) {
            EXPECT_TRUE(Files::Write(own + "/" + file, json.Write()));
        };
        write("settings.json", Json::Object({{"environment", environment},
                                             {"gameLink", Link("127.0.0.1", "game")},
                                             {"centerLink", Link("localhost", "center")},
                                             {"protocol", "ws"}}));
        if (signIn == SignIn::ByToken)
            write("user_settings.json",
                  Json::Object({{"userName", name}, {"token", servers.Token() + ":" + name}}));
        std::filesystem::copy_file(SOURCE_FOLDER "/tools/online/device.json", own + "/device.json");
        std::filesystem::create_directory_symlink(folder + "/packaged", own + "/packaged");
        // The program reads these files beside itself.
        std::filesystem::create_hard_link(BUILD_FOLDER "/peers/puppet", own + "/puppet");
        return players.emplace_back(own);
    }

    // The game's text of that key, in the language that the environment gives to the players.
    static std::string Word(const std::string& key)
    {
        const char* locale = std::getenv("LC_ALL");
        const bool isChinese = std::string(locale ? locale : std::getenv("LANG") ?: "").starts_with("zh");
        static std::map<bool, Json> tables;
        Json& table = tables[isChinese];
        if (table.IsMissing())
            table = Json::ParseOrMissing(*Files::Read(
                Format(SOURCE_FOLDER "/content/tables/language/{0}.json", isChinese ? "zh" : "en")));
        for (size_t row = 0; row < table.Count(); row++)
            if (table[row][0].ToText() == "language:" + key)
                return table[row][1].ToText();
        throw std::logic_error("no text " + key);
    }
    // Of "Red", "Green" and "Blue".
    static std::array<std::string, 2> WordsOfSide(const std::string& side)
    {
        const char* number = side == "Red" ? "1" : side == "Green" ? "2" : "3";
        return {Word("side" + side), Word(std::string("marchUnder") + number)};
    }

    static void JoinAsGuest(const OnlinePlayer& guest, const std::string& name, const std::string& side)
    {
        guest.AwaitText(Word("loginGuest"));
        guest.Click("confrimUser");
        guest.Click("loginGuest");
        guest.Click("inputName");
        guest.Ask("type " + name);
        guest.ClickText(Word("next"));
        for (const char* key : {"nextGuide", "nextGuide", "closeGuide"})
            guest.Click(key);
        for (const std::string& text : WordsOfSide(side))
            guest.ClickText(text);
        guest.AwaitScene("Main");
        guest.AwaitText("|" + name + "|");
    }

    static void SignOut(const OnlinePlayer& guest)
    {
        guest.ClickUntil("showSetting", "state common.settingShow", "true");
        guest.ClickUntil("logout", "state common.modalShow", "true");
        WaitUntil("the sign-out",
                  [&] { return guest.Ask("clicktext Sign out"), guest.Ask("scene") == "Login"; });
    }

    static void Rename(const OnlinePlayer& player, const std::string& name)
    {
        player.ClickUntil("showSelfInfo", "state common.userInfoShow", "true");
        player.ClickUntil("changeName", "state common.changeNameModal", "true");
        player.Ask("settle");
        player.Ask("type " + name);
        player.Await("state common.selectName", name);
        player.Press(Word("rename"));
        player.Await("state common.user.nickName", name);
        player.Back("common.userInfoShow");
    }

    // Repeats a click that does no harm twice.
    static void Choose(const OnlinePlayer& player, const std::string& click, const std::string& path,
                       const std::string& wanted)
    {
        WaitUntil(Format("{0} after {1}", path, click),
                  [&] { return player.Ask("state " + path) == wanted || (player.Ask(click), false); });
    }
    static void Say(const OnlinePlayer& player, const std::string& text,
                    const std::string& key = "sendMessage")
    {
        const std::string typed = key == "sendMessage" ? "chat.content" : "chat.modalContent";
        WaitUntil("the typed text", [&] {
            if (player.Ask("state " + typed).empty() && player.Ask("click " + key) == "ok")
                player.Ask("type " + text);
            return player.Ask("state " + typed) == text;
        });
        WaitUntil("the sending",
                  [&] { return player.Ask("click " + key + " 1"), player.Ask("state " + typed).empty(); });
    }
    static void Picture(const OnlinePlayer& player, const std::string& name)
    {
        if (!std::getenv("PICTURES"))
            return;
        // Until what has just opened stands still.
        std::this_thread::sleep_for(std::chrono::milliseconds(400));
        player.Ask(Format("picture {0}/{1}.png", player.folder, name));
    }

    static void Open(const OnlinePlayer& player, const std::string& key, const std::string& flag)
    {
        player.ClickUntil(key, "state " + flag, "true");
    }
    // That pixel is the back button of a page, and beside every popup.
    static void Close(const OnlinePlayer& player, const std::string& flag)
    {
        WaitUntil("the end of " + flag, [&] {
            return !Json(player.Ask("state " + flag)).ToBool() || (player.Ask("drag 72,664 72,664"), false);
        });
    }

    static void AskForFriendship(const OnlinePlayer& asker, const std::string& name)
    {
        Open(asker, "showRankPage", "rankPage");
        Choose(asker, "clicktext " + name, "modal.userInfo.nickName", name);
        Picture(asker, "player");
        asker.Click("addFriend");
    }
    static void Befriend(const OnlinePlayer& asker, const OnlinePlayer& asked, const std::string& name)
    {
        AskForFriendship(asker, name);

        asked.Await("state guide.badge.friend-apply", "1");
        Open(asked, "showFriend", "modal.friendShow");
        Choose(asked, "click switchFriendTab 1", "friend.chooseTab", "apply");
        asked.Click("agreeFriend");
        asked.Await("state friend.applyList", "[]");
        Choose(asked, "click switchFriendTab 0", "friend.chooseTab", "friend");
        asked.AwaitText(Word("在线"));
        Picture(asked, "friends");
        Close(asked, "modal.friendShow");

        // The card that is still open has heard of it.
        asker.AwaitText(Word("friendWrite"));
        Close(asker, "modal.userInfo.userId");
        Close(asker, "rankPage");
    }

    // Before the first player is added.
    void ChangePackaged(const std::function<void(std::vector<PackEntry>&)>& change) const
    {
        const std::string path = folder + "/packaged/resources.pack";
        const auto pack = *Pack::Open(path);
        std::vector<PackEntry> entries;
        for (const Pack::Item& item : pack->Items())
            entries.push_back({std::string(item.name), item.kind, std::string(item.bytes)});
        change(entries);
        EXPECT_TRUE(Files::Write(path, Pack::Write(std::move(entries))));
    }

    const std::string edition = BUILD_FOLDER "/online-edition";
    // None in a benchmark.
    const testing::TestInfo* const test = testing::UnitTest::GetInstance()->current_test_info();
    const std::string folder =
        Format("{0}/online-runs/{1}-{2}", BUILD_FOLDER, test ? test->name() : "bench", getpid());
    // In its battles all falls after a few strikes, so that no test waits for minutes.
    const StandIn servers{{"--hub", "--battles", SOURCE_FOLDER "/tests/online/scenarios/battles.json"}};
    const Peer content{"http-peer",
                       {"--files", edition + "/server", "--key", "test-key-loopback", "--host",
                        "127.0.0.1=" + Link("127.0.0.1", "game"), "--host",
                        "localhost=" + Link("127.0.0.1", "center")}};
    std::list<OnlinePlayer> players;

private:
    std::string Link(const std::string& host, const std::string& server) const
    {
        return Format("{0}:{1}", host, servers.Port(server));
    }

    // The edition is packed once, with the port of ./play online in its settings.
    void MoveContentServer() const
    {
        ChangePackaged([this](std::vector<PackEntry>& entries) {
            for (PackEntry& entry : entries)
                if (entry.kind == AssetKind::Settings)
                    entry.bytes = Text::Replace(entry.bytes, ":18180", Format(":{0}", content.Port("http")));
        });
    }
};
