#include "tests/screens/battle/PlayedBattle.h"

TEST(Opening, Pictures)
{
    PlayFresh([] {
        PlayedBattle game;
        for (const Vec2i size : {Vec2i{1280, 720}, Vec2i{1024, 768}, Vec2i{2560, 1080}})
            for (int map = 1; map <= 12; map++)
            {
                Screen::SetResolution(size, false);
                game.Enter(map);
                game.Wait(5);
                EXPECT_TRUE(Files::Write(Format("{0}/{1}-{2}.png", std::getenv("PICTURES"), size.x, map),
                                         WritePng(game.TakePicture())));
            }
    });
}
