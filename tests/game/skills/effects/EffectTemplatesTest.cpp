/*
 * Plays the effect templates in the content folder one after another in a real program and
 * compares pictures to show that each is visible and leaves nothing behind. One picture of the
 * empty scene is the measure for both checks: an effect must differ from it while playing and
 * match it again once destroyed. The effects share one program and camera, so a leftover would
 * spoil the comparison for the next.
 */
#include "engine/base/files/Files.h"
#include "engine/view/ViewContent.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/window/Screen.h"
#include "framework/shell/Program.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/entities/CastData.h"
#include "game/skills/SkillsContent.h"
#include "game/skills/effects/EffectComponent.h"
#include "tests/support/TestFolder.h"

#include <filesystem>
#include <gmock/gmock.h>

namespace Qel {

// Plays each authored effect under the battle's camera. With the environment variable PICTURES the pictures
// are kept in that folder.
TEST(EffectTemplatesTest, EachIsSeenWhileItPlays)
{
    // Declared before the program, so the folder is removed only after the program has closed.
    const TestFolder data;
    const auto program = *Program::Open({.registerClasses =
                                             [] {
                                                 ViewContent::Register();
                                                 SkillsContent::Register();
                                             },
                                         .seed = 1,
                                         .step = 0.05,
                                         .data = data.Path(),
                                         .packaged = BUILD_FOLDER "/packaged"});
    Screen::SetResolution({360, 300}, false);
    Camera& camera = *SceneObject::New("Camera")->Add<Camera>();
    camera.Object().SetPlace({0, 6.5f, -4.2f}, FromEuler({54, 0, 0}));
    camera.fieldOfView = 36;
    camera.sky = {FromHex(0x93BF5C)};
    program->RunFrame();
    const Picture empty = program->TakePicture();

    const std::filesystem::path folder = SOURCE_FOLDER "/content/templates/Effects";
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
    {
        if (!file.is_regular_file())
            continue;
        // The path below the folder, without its extension, is the name by which the pool finds a
        // template.
        std::string name = file.path().lexically_relative(folder).replace_extension().string();
        SceneObject& object = *ObjectService::single()->MakeEffect(name, nullptr);
        auto* projectile = object.Find<LaunchEffect>();
        // A projectile is launched and then moved by hand; other effects are shown or opened once
        // and play by themselves.
        if (projectile)
            projectile->Launch({-1.5f, 1, 0}, FromEuler({0, 90, 0}));
        else if (auto* shown = object.Find<BaseEffect>())
            shown->Show();
        else
            object.Find<SwitchEffect>()->Open();
        for (int frame = 0; frame < 6; frame++)
        {
            // Moves from x = -1.5 to 0.5 in steps of 0.4. The hit at frame 3 comes between moves,
            // so a flight and an explosion can both be in the picture.
            if (projectile)
                projectile->Move({0.4f * float(frame) - 1.5f, 1, 0});
            if (projectile && frame == 3)
                projectile->Hit({{1.5f, 1, 0}});
            // Nothing is drawn here; only the state taken with TakePicture matters.
            program->RunFrame(Program::Drawing::Off);
        }
        const Picture picture = program->TakePicture();
        EXPECT_TRUE(picture.pixels != empty.pixels) << name;
        // A name from a subfolder becomes a single file name, so no folders have to be made.
        std::ranges::replace(name, '/', '-');
        if (const char* pictures = std::getenv("PICTURES"))
            EXPECT_TRUE(Files::Write(std::string(pictures) + "/" + name + ".png", WritePng(picture)));

        object.Destroy();
        // Gives the destroyed object and its particles time to leave the scene before the picture
        // is compared.
        for (int frame = 0; frame < 2; frame++)
            program->RunFrame(Program::Drawing::Off);
        EXPECT_TRUE(program->TakePicture().pixels == empty.pixels) << name;
    }
}

}
