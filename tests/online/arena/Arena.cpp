/*
 * Builds a start page whose buttons lead into the scene "Game", and the two spaces that run that
 * scene. A button puts its choice into the scene's parameters as "online", "area" or "alone"; the
 * game space reads "alone" to add local play, and ArenaPlugin reads "alone" and "area". The UI
 * space starts the game space beside it and turns right clicks into walks of the player's own
 * figure. RegisterArenaClasses makes these classes known to the class registry.
 */
#include "tests/online/arena/Arena.h"

#include "engine/tree/Classes.h"
#include "engine/view/scene/Camera.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/startup/scenes/MobileGameUISpace.h"
#include "game/battlefield/space/LocalPlugin.h"
#include "game/battlefield/space/OnlinePlugin.h"
#include "game/objects/plugins/CorePlugin.h"
#include "game/objects/plugins/DataPlugin.h"
#include "game/objects/plugins/MapPlugin.h"
#include "game/objects/plugins/RoomPlugin.h"
#include "game/objects/plugins/TaskPlugin.h"
#include "game/objects/plugins/UiPlugin.h"
#include "screens/battle/MapPointer.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/social/RoomComponent.h"
#include "tests/online/arena/ArenaPlugin.h"

namespace {

using namespace Qel;
using project::core::Component::CommonComponent;
using project::core::Component::RoomComponent;

class MatchPage final : public NodePage
{
public:
    explicit MatchPage(BasePage& page) : page(page) {}

    Json InitState() override { return Json::Object(); }
    void OnDestroy() override {}
    void InitComponents() override
    {
        CommonComponent& common = PagePanel::Add<CommonComponent>(page);
        // RoomComponent takes the common component by reference, so that one is added first. The
        // pointer has to be set before a click on "match" uses it.
        room = &PagePanel::Add<RoomComponent>(page, common);
        common.Ready();
    }
    void OnInit() override
    {
        // The jump waits for the callback of Join; the number it brings is not used.
        page.OnClick("match",
                     [this] { room->Join(2, "arena", 600, [this](int32_t) { Play("online", true); }); });
        page.OnClick("area", [this] { Play("area", "meadow"); });
        page.OnClick("alone", [this] {
            CacheTools::SetVal("firstSingle", 1); // the introduction is due
            Play("alone", true);
        });
    }

private:
    // The choice becomes a key of its own: Play("area", "meadow") jumps with {"scene": "Game",
    // "area": "meadow"}.
    void Play(const char* how, Json value) const
    {
        page.Trigger(SystemEvent::Ids().JumpScene,
                     Json::Object({{"scene", "Game"}, {how, std::move(value)}}));
    }

    BasePage& page;
    RoomComponent* room = nullptr;
};

class ArenaGameSpace final : public BaseGameSpace
{
public:
    static const FieldTable& Fields()
    {
        static const FieldTable table =
            FieldTable::Of<ArenaGameSpace>("ArenaGameSpace").Base<BaseGameSpace>();
        return table;
    }

    const std::shared_ptr<ArenaPlugin> arena = std::make_shared<ArenaPlugin>();

private:
    void OnInit() override
    {
        Register<CorePlugin, DataPlugin, MapPlugin, TaskPlugin, UiPlugin, RoomPlugin, OnlinePlugin>();
        // The plugin is made as a member, not by Register, so that ArenaSpace can reach the same
        // instance for its right clicks.
        RegisterPlugin(arena);
        if (UiSpace->Page()->param["alone"].ToBool())
            Register<LocalPlugin>();
    }
    // The fold over the comma operator registers the plugins from left to right, in the order of
    // the template arguments.
    template <class... Plugins>
    void Register()
    {
        (RegisterPlugin(std::make_shared<Plugins>()), ...);
    }
};

// The UI space of the scene "Game", beside its game space.
class ArenaSpace final : public MobileGameUISpace
{
public:
    static const FieldTable& Fields()
    {
        static const FieldTable table = FieldTable::Of<ArenaSpace>("ArenaSpace").Base<MobileGameUISpace>();
        return table;
    }

    void StartPlay() override
    {
        MobileGameUISpace::StartPlay();
        Page()->Send(SystemMessage::Ids().Ready);
        UiFinish();
    }

private:
    void InitAfter() override { Object().Find<ArenaGameSpace>()->Init(); }
    void ScreenRightClick(float x, float y) override
    {
        // Until the own figure has its id, Own() gives null and the click does nothing.
        if (Walker* own = Object().Find<ArenaGameSpace>()->arena->Own())
            own->WalkTo(MapPointer::GroundAt(*Camera::Main(), {x, y}));
    }
};

class MatchSpace final : public BaseUISpace
{
public:
    static const FieldTable& Fields()
    {
        static const FieldTable table = FieldTable::Of<MatchSpace>("MatchSpace").Base<BaseUISpace>();
        return table;
    }
};

}

void RegisterArenaClasses()
{
    Classes::AddComponent<ArenaGameSpace>();
    Classes::AddComponent<ArenaSpace>();
    Classes::AddComponent<MatchSpace>();
    Classes::Add<MatchPage, NodePage, BasePage&>("game.Page.MatchPage");
}
