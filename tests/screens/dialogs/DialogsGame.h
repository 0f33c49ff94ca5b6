/*
 * Sets up a page that holds the common, modal and guide components alone, so that tests can send
 * them events and read their state. The constructor registers Logic under the page's name and
 * opens the scene; Logic then creates the components and leaves pointers to them in the static
 * fields. Only after that can the page be chosen, the user be loaded and the cover be closed, in
 * that order.
 */
#pragma once

#include "engine/base/files/Credentials.h"
#include "engine/tree/Classes.h"
#include "game/records/SingleService.h"
#include "game/records/requests/InfoConnect.h"
#include "game/rules/tables/DefineManager.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/dialogs/GuideComponent.h"
#include "screens/dialogs/ModalComponent.h"
#include "tests/screens/PlayedGame.h"

using game::Component::ModalComponent;
using project::core::Component::CommonComponent;
using project::core::Component::GuideComponent;

// A scene with nothing but the three components and their views, after its cover has closed. Online, the
// player is signed in.
class DialogsGame : public PlayedGame
{
public:
    explicit DialogsGame(Edition edition = Edition::Offline)
        : PlayedGame(edition,
                     {{"dialogs", AssetKind::Scene, R"([{"name": "Camera", "components": [{"Camera": {}}]},
            {"id": "page", "components": [{"Canvas": {"resolution": [1280, 720]}}, {"CanvasSize": {"min": 0, "max": 1}},
                 {"NodeHelper": {"leaf": false}},
                 {"BaseUISpace": {"sceneName": "Dialogs", "Node": "#page", "needProject": true}}],
             "children": [{"template": "Pages/Modal"}, {"template": "Pages/Common"}]}])"}})
    {
        Classes::Add<Logic, Qel::NodePage, Qel::BasePage&>("game.Page.DialogsPage");
        // The token has to be in place before Open, since online the wait below ends only with a
        // connection.
        if (servers)
            EXPECT_TRUE(Credentials::Set("userToken", servers->Token()));
        Open("Dialogs");
        // The pointer stays null until InitComponents has run, so it also tells that the page is
        // built.
        Await(
            [this] { return common && (!servers || game::Corvane::InfoConnect::Instance().IsConnected()); });
        HoldJumps();
        common->SetPage("main");
        common->InitData();
        AwaitServer([] { return common->GetUser().Count() > 0; });
        CloseCover();
    }

    void CloseCover() const
    {
        common->Wait();
        common->Ready();
        Wait(2 * second + 5);
    }
    // As a control of the page would.
    void Raise(const std::string& eventKey) const
    {
        Page().Click(eventKey);
        Wait(second / 3);
    }

    // Static, because the class registry creates Logic from its page alone and so gives it no
    // DialogsGame to write to.
    static inline CommonComponent* common = nullptr;
    static inline ModalComponent* modal = nullptr;
    static inline GuideComponent* guide = nullptr;

private:
    class Logic final : public Qel::NodePage
    {
    public:
        explicit Logic(Qel::BasePage& page) : page(page) {}
        void OnInit() override
        {
            Qel::MapData::Strategy::DefineManager::single().LoadResources();
            Qel::SingleService::single()->OnInit();
        }
        void InitComponents() override
        {
            // The common component comes first: the other two are built with a reference to it.
            common = &PagePanel::Add<CommonComponent>(page);
            modal = &PagePanel::Add<ModalComponent>(page, *common);
            guide = &PagePanel::Add<GuideComponent>(page, *common);
        }
        void OnDestroy() override {}

    private:
        Qel::BasePage& page;
    };
};
