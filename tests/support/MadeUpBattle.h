/*
 * Sets up a battle scene that tests fill by hand. The constructor loads the tables, makes player 1
 * the local one and gives the space its camera, canvas and pool; Render then loads a map and must
 * come before anything that needs its sites or roads. Builds and units are made as plain records,
 * and it takes a call such as March to bring one into the scene. The object also answers the
 * rules' questions about players, and the records point back to it as their Input without owning
 * it, so it has to outlive their use.
 */
#pragma once

#include "engine/tree/templates/ObjectCopy.h"
#include "engine/tree/templates/Template.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/layout/Canvas.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/overlays/OverlayService.h"
#include "framework/ui/sizes/CanvasSize.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/ground/AreaService.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/battlefield/space/CoreGameSpace.h"
#include "game/objects/services/EngineService.h"
#include "game/rules/abilities/AbilityCenter.h"
#include "game/rules/battle/Global.h"
#include "game/rules/payloads/MessageEvent.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"
#include "game/terrain/maps/MapFile.h"

namespace Qel::MapData::Strategy {

// A battle scene without a match or a server: the caller makes up the map's changes. Needs an open Program.
// A player's id is also its identity; 1 is the local player.
class MadeUpBattle : MapDataInput, AbilityCenter::Core
{
public:
    using Cells = std::vector<Vec2i>;

    class Space : public CoreGameSpace
    {
        void OnInit() override
        {
            // These services are registered before the base class runs its own OnInit, so they are
            // already there when it does.
            RegisterService(OverlayService::single());
            RegisterService(BigGameService::single());
            RegisterService(EngineService::single());
            RegisterService(AreaService::single());
            CoreGameSpace::OnInit();
        }
    };

    MadeUpBattle()
    {
        DefineManager::single().LoadResources();
        Global::player().identity = 1;
        // The local player shares this account object with whatever is later made for owner 1, so
        // a change to it shows in both.
        Global::player().IdentityData = FindAccount(1);
        SceneObject* canvas = SceneObject::New("Plates");
        canvas->Add<Canvas>();
        canvas->Add<CanvasSize>();
        space->FreeCamera = Instantiate(Assets::Load<Template>("Base/Camera")->Root())->Find<FreeCamera>();
        space->Camera = space->FreeCamera->Camera;
        space->OverlayBody = canvas;
        space->container = SceneObject::New("Pool");
        space->local = true;
    }

    void Render(int map)
    {
        // Init waits for the first Render, by which time the constructor has filled in the camera,
        // canvas and pool. Later calls find the terrain and only change the map.
        if (!space->GridTerrain)
            space->Init();
        space->Render(std::to_string(map), nullptr);
        // The road data belongs to the map just rendered, so this has to follow space->Render.
        RoadService::single()->SetRoad(space->GridTerrain->rResource.Get());
        // Sites are appended one by one and would pile up over several maps without this; roads is
        // assigned as a whole. A site is the first cell of its entry, and an entry without cells
        // throws.
        sites.clear();
        for (const auto& entry : MapFile::ReadCells(space->GridTerrain->dResource.Get()))
            sites.push_back(entry.at(0));
        roads = MapFile::ReadCells(space->GridTerrain->rResource.Get());
    }

    // Makes an account on first use and returns the same one for that id afterwards. For 0 or a
    // negative id the result is null, so a build or unit of owner 0 has no account.
    std::shared_ptr<Account> FindAccount(int32_t id) override
    {
        auto& account = accounts[id];
        if (!account && id > 0)
        {
            account = std::make_shared<Account>();
            account->OpenProp.Id = account->MapProp.Identity = id;
            account->Name = "Player " + std::to_string(id);
            account->Input = this;
        }
        return account;
    }

    // These make or change a record only.
    std::shared_ptr<Build> MakeBuild(int32_t owner, const char* key, Vec2i cell, int32_t troops = 20)
    {
        const auto build = std::make_shared<Build>(cell);
        SetOwner(*build, owner);
        SetKind(build, key, 1);
        build->BattleProp.Health = troops;
        return build;
    }
    void SetOwner(Build& build, int32_t owner)
    {
        // The ids, the account and the Input are set together so that they cannot disagree about
        // the owner. Effects are not worked out again here; only SetKind does that.
        build.NodeProp.Account = build.MapProp.Identity = owner;
        build.Account = FindAccount(owner);
        build.Input = this;
    }
    void SetKind(const std::shared_ptr<Build>& build, const char* key, int32_t level)
    {
        build->MapProp.Key = key;
        build->AbilityProp.Level = level;
        // This has to come after the new key and level are in the record, since it is called to
        // bring the effects in line with them.
        center.UpdateEffect(build);
    }
    std::shared_ptr<Unit> MakeUnit(int32_t owner, const Cells& road, int32_t at = 0,
                                   const char* key = "spear")
    {
        const auto unit = std::make_shared<Unit>();
        // Ids count up from "1" within one battle, so units made by the same battle do not share
        // one.
        unit->IdProp.Id = std::to_string(++unitCount);
        unit->IdProp.Account = unit->MapProp.Identity = owner;
        unit->Account = FindAccount(owner);
        unit->Input = this;
        unit->MapProp.Key = key;
        unit->AbilityProp.Level = 1;
        // Spreads health over 10 to 39 by the unit's number: the first gets 11, the 29th 39 and
        // the 30th 10.
        unit->BattleProp.Health = 10 + unitCount % 30;
        unit->MoveProp.Speed = 900;
        unit->MoveProp.Positions = road;
        // The plan holds just the two ends of the road, while Positions holds every cell. The road
        // must not be empty and at must be an index into it, as neither is checked.
        unit->MoveProp.Plan = {road.front(), road.back()};
        unit->MovePosition(road[at]);
        return unit;
    }

    // Creates a unit in the scene and lets it walk the road.
    std::shared_ptr<Unit> March(int32_t owner, const Cells& road, int32_t at = 0, const char* key = "spear")
    {
        const auto unit = MakeUnit(owner, road, at, key);
        // The scene has to know the unit before a message about it arrives. The message carries
        // the same index at which MakeUnit placed the unit.
        scene->CreateUnit(unit);
        scene->MessageUnit(unit, Event(MessageEvent::Move, {at}));
        return unit;
    }

    static EventMessage Event(uint8_t code, ValueArray params = {})
    {
        EventMessage message;
        message.Event = code;
        message.Params = std::move(params);
        return message;
    }
    static EventMessage Shot(const DefineData& target, int32_t skill = 3)
    {
        return AbilityCenter::MakeAttack(skill, 3, {{BaseData::From(target), {{Change(), ChangeMode::AB}}}});
    }
    static UpdateResult Changed(std::initializer_list<std::string_view> fields)
    {
        UpdateResult result;
        // Only the names matter here: the fields carry empty values, and the caller changes the
        // record itself beforehand.
        for (const std::string_view field : fields)
            result.AddField(field, {});
        return result;
    }
    // 0 takes all away.
    static UpdateResult SetBuff(BattleObject& object, int32_t buff)
    {
        // The object's buffs are changed in place and emptied first, so it has one buff at most.
        // The result names the extension even when buff is 0, so that a removal is reported too.
        BattleBuff& buffs = *object.AbilityProp.BuffAbilityExtend;
        buffs.Reset({});
        if (buff != 0)
            buffs.Add(std::array{BattleBuff::MakeBuff(buff, object)});
        UpdateResult result;
        result.AddExtend("buffAbility");
        return result;
    }

    // Both are initialised before the constructor's body runs, which already uses the space.
    Space* space = SceneObject::New("Space")->Add<Space>();
    std::shared_ptr<BigGameService> scene = BigGameService::single();
    Cells sites;
    // Each in both directions.
    std::vector<Cells> roads;

private:
    // The local player's id here must stay the same as the identity that the constructor gives to
    // Global::player().
    int32_t GetAccountId() const override { return 1; }
    int32_t GetIdentity() const override { return 1; }
    int32_t GetLegionId() const override { return 0; }
    int32_t GetGroup() const override { return 0; }
    // The callback is dropped, so code that waits for a simple account or legion gets no answer.
    // The searches below find nothing.
    void GetAccountSimple(int32_t, std::function<void(std::shared_ptr<Account>)>) override {}
    void GetLegionSimple(int32_t, std::function<void(std::shared_ptr<Legion>)>) override {}
    std::shared_ptr<Unit> FindUnit(const Value&) override { return {}; }
    std::shared_ptr<Build> FindBuild(const Value&) override { return {}; }
    std::vector<std::shared_ptr<StrategyObject>> FindTargets(Vec2i, int32_t) override { return {}; }

    // Members are built in the order of declaration, so accounts does not exist yet while this is
    // constructed with a reference to the battle.
    AbilityCenter center{*this};
    std::map<int32_t, std::shared_ptr<Account>> accounts;
    int32_t unitCount = 0;
};

}
