/*
 * Adds to the battle what tests of overlays need: objects read from a scene file, short ways to
 * place builds and send units, and pictures on request. The environment variable PICTURES decides
 * whether the program draws off screen or has no display at all, so the results compared are the
 * same with and without it.
 */
#pragma once

#include "engine/tree/templates/ObjectFile.h"
#include "tests/game/battlefield/ElementsTest.h"

MATCHER_P(IsAt, wanted, Format("{0}", Vec3f(wanted)))
{
    *result_listener << Format("{0}", Vec3f(arg));
    return Distance(Vec3f(arg), Vec3f(wanted)) < 0.01f;
}

// A made-up battle with the objects of a scene file beside the test.
class OverlaysTest : public ElementsTest
{
protected:
    explicit OverlaysTest(const std::string& file = "")
        : ElementsTest(1, Pictures() ? Display::OffScreen : Display::None)
    {
        if (file.empty())
            return;
        const auto objects =
            ObjectFile::Read(file, *Files::Read(SOURCE_FOLDER "/tests/game/battlefield/" + file));
        for (const auto& object : *objects)
            roots.push_back(Instantiate(*object));
        // The file's name was given to Read, so a complaint that names it is found here.
        EXPECT_EQ(log.Count(file), 0u) << log.Lines().back().text;
    }

    // The first in the scene file.
    template <class T>
    T& The()
    {
        for (const SceneObject* root : roots)
            if (const std::vector<T*> found = root->FindBelow<T>(); !found.empty())
                return *found.front();
        // Throws instead of returning null, as a reference has to refer to something.
        throw std::logic_error("the scene has no such component");
    }

    BuildElement& Place(int32_t owner, const char* key, Vec2i cell)
    {
        scene.CreateBuild(battle.MakeBuild(owner, key, cell));
        // The reference is good only until the build is destroyed.
        return *scene.FindBuild(cell);
    }
    UnitElement& March(int32_t owner)
    {
        return *scene.FindUnit(battle.March(owner, battle.roads[0])->IdProp.Id);
    }

    // With the environment variable PICTURES a picture is kept in that folder.
    void Keep(const std::string& name)
    {
        if (Pictures())
            EXPECT_TRUE(
                Files::Write(Format("{0}/{1}.png", Pictures(), name), WritePng(program->TakePicture())));
    }

private:
    // Static because the constructor asks it before the base class exists.
    static const char* Pictures() { return std::getenv("PICTURES"); }

    std::vector<SceneObject*> roots;
};
