/*
 * Checks the scene "Start" up to its jump to the sign-in, the progress it shows, its answer to a
 * failed download of the program, and the picture that OtherSpace saves. HeldStart keeps the scene
 * from moving on, so the tests can send it the messages of a start themselves and read the texts
 * that result. The first test uses the plain PlayedGame, because there the jump to "Login" has to
 * happen.
 */
#include "engine/view/art/Picture.h"
#include "framework/shell/content/Resource.h"
#include "screens/start/OtherSpace.h"
#include "tests/screens/PlayedGame.h"

using namespace Qel;
using testing::HasSubstr;

namespace {

// The scene "Start" when the program is ready.
class HeldStart : public PlayedGame
{
public:
    // Holding right after Open catches the scene's own jump onward; once that is noted in jumps,
    // the page is ready and stays.
    HeldStart()
    {
        Open("Start");
        HoldJumps();
        Await([this] { return !jumps.empty(); });
        Wait(5);
    }
};

}

TEST(ReadyPage, LeadsToTheSignInAndOfflineOnToTheHub)
{
    PlayFresh([] {
        PlayedGame game;
        game.Open("Start");
        game.AwaitScene("Login");
        game.HoldJumps();
        game.Wait(2);
        game.Draw("sign-in-offline");
        game.Use("start");
        game.Await([&] { return !game.jumps.empty(); });
        EXPECT_EQ(game.jumps, "Main;");
        EXPECT_EQ(game.log.Count("[ CenterManager ] LoadResource -> Connect"), 1u);
    });
}

TEST(ReadyPage, ShowsHowFarTheStartIs)
{
    PlayFresh([] {
        HeldStart game;
        const SystemMessage& ids = SystemMessage::Ids();
        game.Send(ids.InitAppKey, "appFinish");
        EXPECT_THAT(game.Texts(), HasSubstr("Six Borders|Checked for a new version|"));

        game.Send(ids.InitAppKey, "resourceDownload");
        // 139041178 bytes are 132.6 MB of 1048576 bytes each, and 0.635 of them gives the 84.2 MB
        // expected below.
        game.Page().state.Set("resourceSize", 139041178);
        game.Send(ids.InitResource, 0.635f);
        game.Send(ids.InitApp, 2);
        EXPECT_THAT(game.Texts(), HasSubstr("Six Borders|Downloading maps|84.2 of 132.6 MB|"));
        game.Draw("start");
        // One bundle may take a minute.
        *Resource::GetNamespace("").received = 100 << 20;
        // No message is sent here: the page has to read the counter itself, and 100 << 20 bytes
        // make exactly 100.0 MB.
        game.Wait(2);
        EXPECT_THAT(game.Texts(), HasSubstr("|100.0 of 132.6 MB|"));

        Localization::Instance().Refresh("中文");
        game.Send(ids.InitAppKey, "resourceFinish");
        EXPECT_THAT(game.Texts(), HasSubstr("|地图下载完成|"));
    });
}

TEST(ReadyPage, AFailedDownloadOfTheProgramIsShownAndTriedAgain)
{
    PlayFresh([] {
        HeldStart game;
        const auto tries = [&] { return game.log.Count("could not be downloaded"); };
        // The packed manifest names no address.
        game.Send(SystemMessage::Ids().AppNeedUpgrade);
        // The repeated message must not start a second download, so one failed try is counted
        // after nine seconds and the next only after ten.
        game.Send(SystemMessage::Ids().AppNeedUpgrade);
        game.Send(SystemMessage::Ids().InitApp, 3);
        EXPECT_THAT(game.Texts(), HasSubstr("Six Borders|The download failed"));
        game.Wait(9 * game.second);
        EXPECT_EQ(tries(), 1u);
        game.Wait(game.second + 5);
        EXPECT_EQ(tries(), 2u);
    });
}

TEST(OtherSpace, SavesWhatItsCameraSees)
{
    PlayFresh([] {
        HeldStart game;
        OtherSpace& space = *SceneObject::New("Space")->Add<OtherSpace>();
        EXPECT_FALSE(space.SaveScreenshot());
        space.cam = Camera::Main();
        space.width = 64;
        space.height = 36;
        space.path = "/shot-";
        ASSERT_TRUE(space.SaveScreenshot());
        // The file's name holds the clock's time, so no Wait may come between saving and reading.
        const auto png = Files::Read(Format("{0}/shot-{1}.png", Folders::Data(), Clock::UnixMilliseconds()));
        ASSERT_TRUE(png);
        const Picture picture = *ReadPicture(*png, "shot");
        EXPECT_EQ(picture.width, 64);
        EXPECT_NE(picture.At(32, 5), picture.At(32, 35));
        // A target left behind would keep the main camera drawing into the picture.
        EXPECT_FALSE(Camera::Main()->target);
    });
}
