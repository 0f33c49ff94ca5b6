#pragma once

#include "framework/ui/BasePage.h"

// What the editor's page asks of its space. "Template" is the root object of one.
struct EmptySystemEvent
{
    static const EmptySystemEvent& Ids();

    Qel::NewId Block; // these four: none, or a template
    Qel::NewId Plane;
    Qel::NewId Item;
    Qel::NewId Sub;
    Qel::NewId Area;
    Qel::NewId Assets; // template
    Qel::NewId Confirm;
    Qel::NewId Cancel;
    Qel::NewId Merge;
    Qel::NewId Random; // template
    Qel::NewId Switch;
    Qel::NewId ActionStart;
    Qel::NewId ActionEnd;
};

// The first two show and hide the button "Merge".
struct EmptySystemMessage
{
    static const EmptySystemMessage& Ids();

    Qel::NewId NeedConfirm;
    Qel::NewId Building;
    Qel::NewId AskToQuit;
};

// The toolbar of the map editor. It keeps the chosen mode and template, and leaves all editing to EmptySpace.
class EmptyPage final : public Qel::NodePage
{
public:
    explicit EmptyPage(Qel::BasePage& page) : page(page) {}
    static void RegisterRefData();

    void OnInit() override;
    Json InitState() override { return state; }
    void OnDestroy() override {}

private:
    void SwitchPalette(std::string_view mode, Qel::SystemValue event);
    void Show(const std::string& key, bool shown);

    Qel::BasePage& page;
    const Json state = Json::Object({{"start", true}});
};
