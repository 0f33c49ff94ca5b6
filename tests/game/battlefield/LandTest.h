/*
 * Opens the program with the game's content registered and offers makers for terrains, cameras and
 * accounts, so that a test can build just what it needs. The fixture itself plays the part of the
 * match: accounts made here ask it who the player is. Time passes only through Run, frame by frame
 * and without drawing. What Make returns is a plain pointer to an object in the scene.
 */
#pragma once

#include "engine/base/files/Files.h"
#include "engine/tree/templates/ObjectCopy.h"
#include "engine/tree/templates/Template.h"
#include "engine/view/ViewContent.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/window/Screen.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/shell/Program.h"
#include "framework/ui/Widgets.h"
#include "game/battlefield/BattlefieldContent.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/battlefield/ground/GridTerrain.h"
#include "game/objects/ObjectsContent.h"
#include "game/rules/things/Account.h"
#include "game/skills/SkillsContent.h"
#include "game/terrain/TerrainContent.h"
#include "game/terrain/looks/HexShape.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>

// The program with the game's content, and maps in it without any match.
class LandTest : public testing::Test, public Qel::MapData::Strategy::MapDataInput
{
protected:
    using Account = Qel::MapData::Strategy::Account;
    using Display = Qel::Program::Display;

    explicit LandTest(Display display = Display::None)
        : program(*Qel::Program::Open({.registerClasses = Register,
                                       .display = display,
                                       .seed = 1,
                                       .data = folder / "data",
                                       .packaged = BUILD_FOLDER "/packaged"}))
    {
        // Input is shared by the whole process and may still hold what an earlier test left. The
        // fixed size below keeps positions on the screen the same everywhere.
        Qel::SystemInput::Get() = {};
        Screen::SetResolution({1280, 720}, false);
    }

    // Static, so that it can be handed to Open as a plain function while the fixture is still
    // being built.
    static void Register()
    {
        ViewContent::Register();
        Qel::Widgets::Register();
        Qel::ObjectsContent::Register();
        Qel::SkillsContent::Register();
        TerrainContent::Register();
        BattlefieldContent::Register();
    }

    static SceneObject* Make(const std::string& name)
    {
        // The name is that of a template, such as "Base/Camera". Each call makes a new copy of it.
        return Instantiate(Assets::Load<Template>(name)->Root());
    }
    static GridTerrain* MakeTerrain(int map)
    {
        auto* terrain = Make("Terrains/" + std::to_string(map))->Find<GridTerrain>();
        terrain->local = true;
        return terrain;
    }
    static FreeCamera* MakeCamera(const GridTerrain& terrain)
    {
        auto* camera = Make("Base/Camera")->Find<FreeCamera>();
        // The camera takes its size from the terrain, so the terrain has to be made first.
        camera->InitSize(terrain.x, terrain.y);
        return camera;
    }
    static std::vector<Vec2i> SitesOf(const GridTerrain& terrain)
    {
        std::vector<Vec2i> sites;
        // The first of the cells in an entry is taken as its site; an entry without any would
        // throw.
        for (const auto& entry : Qel::MapFile::ReadCells(terrain.dResource.Get()))
            sites.push_back(entry.at(0));
        return sites;
    }
    // Account 1 is the player; those with the identity 1 are its allies.
    std::shared_ptr<Account> MakeAccount(int32_t id, int32_t identity)
    {
        auto account = std::make_shared<Account>();
        account->OpenProp.Id = id;
        account->MapProp.Identity = identity;
        // The account refers back to this fixture and must not be used after the test.
        account->Input = this;
        return account;
    }
    void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
            program->RunFrame(Qel::Program::Drawing::Off);
    }

    // Declared before the program, so it is made first and removed last.
    TestFolder folder;
    std::unique_ptr<Qel::Program> program;

private:
    // The answers match MakeAccount: the player is account 1 with the identity 1, without legion
    // or group.
    int32_t GetAccountId() const override { return 1; }
    int32_t GetIdentity() const override { return 1; }
    int32_t GetLegionId() const override { return 0; }
    int32_t GetGroup() const override { return 0; }
    // The callback is dropped without a call, so code that waits for an account or a legion gets
    // no answer.
    void GetAccountSimple(int32_t, std::function<void(std::shared_ptr<Account>)>) override {}
    void GetLegionSimple(int32_t,
                         std::function<void(std::shared_ptr<Qel::MapData::Strategy::Legion>)>) override
    {
    }
};
