/*
 * The editor's toolbar, which turns clicks into events for EmptySpace and shows what comes back as
 * messages. It changes only its own state, such as the mode, the chosen template's name and which
 * parts are visible, and calls RefreshUI after each change. Events and messages are told apart by
 * ids, of which each struct has one shared set.
 */
#include "screens/editor/EmptyPage.h"

#include "engine/host/Application.h"
#include "engine/tree/SceneObject.h"
#include "screens/PageKeys.h"

const EmptySystemEvent& EmptySystemEvent::Ids()
{
    // Created on the first call and then shared. The page and the space have to use this same
    // object, or an event would be raised under an id that nobody listens to.
    static const EmptySystemEvent ids;
    return ids;
}

const EmptySystemMessage& EmptySystemMessage::Ids()
{
    static const EmptySystemMessage ids;
    return ids;
}

void EmptyPage::RegisterRefData()
{
    // The keys have to match those that OnInit binds letter for letter, "megreTerrain" included.
    PageKeys::AddEvents("", {{"switchBlock", "切换Block"},
                             {"switchPlane", "切换Plane"},
                             {"switchItem", "切换Item"},
                             {"switchSub", "切换Sub"},
                             {"switchArea", "切换Area"},
                             {"confirmTerrain", "确认修改"},
                             {"cancelTerrain", "取消修改"},
                             {"megreTerrain", "合并修改"},
                             {"randomTerrain", "随机创建"},
                             {"selectPlane", "选择Plane"},
                             {"selectItem", "选择Item"},
                             {"switchMode", "切换模式"},
                             {"switchAssets", "切换资源"},
                             {"action", "操作"},
                             {"showModal", "显示模态框"}});
    // These are keys of the page's state, which SwitchPalette, Show and the handlers in OnInit
    // set.
    PageKeys::AddPage("EmptyPage", "empty页面",
                      {{"blockShow", "Block显示"},
                       {"planeShow", "Plane显示"},
                       {"itemShow", "Item显示"},
                       {"subShow", "Sub显示"},
                       {"areaShow", "Area显示"},
                       {"start", "开始"},
                       {"confirmShow", "确认显示"},
                       {"quitShow", "离开确认显示"},
                       {"mode", "当前模式"},
                       {"assets", "当前资源"}});
}

void EmptyPage::OnInit()
{
    const EmptySystemEvent& ids = EmptySystemEvent::Ids();
    // Makes a handler that passes a click on as an event. The event is captured by value, as the
    // handler runs long after OnInit has returned.
    const auto raise = [this](Qel::SystemValue event) { return [this, event] { page.Trigger(event); }; };
    page.OnEvent("action", Qel::UIEvent::Down, raise(ids.ActionStart));
    page.OnEvent("action", Qel::UIEvent::Up, raise(ids.ActionEnd));
    page.OnClick("switchMode", raise(ids.Switch));
    page.OnClick("confirmTerrain", raise(ids.Confirm));
    page.OnClick("cancelTerrain", raise(ids.Cancel));
    page.OnClick("megreTerrain", raise(ids.Merge));

    // Capturing `ids` by reference is sound because Ids() returns a static object.
    page.OnClick("switchBlock", [this, &ids] { SwitchPalette("block", ids.Block); });
    page.OnClick("switchPlane", [this, &ids] { SwitchPalette("plane", ids.Plane); });
    page.OnClick("switchItem", [this, &ids] { SwitchPalette("item", ids.Item); });
    page.OnClick("switchSub", [this, &ids] { SwitchPalette("sub", ids.Sub); });
    page.OnClick("switchArea", [this, &ids] { SwitchPalette("area", ids.Area); });
    // The click has to carry a template, since its name is read at once.
    page.OnClick("switchAssets", [this, &ids](Ref<SceneObject> asset) {
        state.Set("assets", asset->Name());
        page.Trigger(ids.Assets, asset);
        page.RefreshUI();
    });
    page.OnClick("randomTerrain", [this, &ids](Ref<SceneObject> asset) { page.Trigger(ids.Random, asset); });

    // NeedConfirm shows the button for merging, and Building hides it once the change is settled.
    page.Receive(EmptySystemMessage::Ids().NeedConfirm, [this] { Show("confirmShow", true); });
    page.Receive(EmptySystemMessage::Ids().Building, [this] { Show("confirmShow", false); });

    page.Receive(EmptySystemMessage::Ids().AskToQuit, [this] { Show("quitShow", true); });
    page.OnEvent("showModal", Qel::UIEvent::Confirm, [] { Application::Quit(); });
    // Closing the dialog counts as a no, the same as Cancel.
    for (const Qel::UIEvent no : {Qel::UIEvent::Cancel, Qel::UIEvent::Close})
        page.OnEvent("showModal", no, [this] { Show("quitShow", false); });
}

void EmptyPage::SwitchPalette(std::string_view mode, Qel::SystemValue event)
{
    state.Set("mode", mode);
    // Has to be cleared before the event is raised: the space answers the event by clicking
    // "switchAssets" for the first template, which sets the name again.
    state.Set("assets", "");
    // One palette at most is visible: "item" sets itemShow to true and the other four to false.
    for (const std::string name : {"block", "plane", "item", "sub", "area"})
        state.Set(name + "Show", name == mode);
    page.Trigger(event);
    page.RefreshUI();
}

void EmptyPage::Show(const std::string& key, bool shown)
{
    state.Set(key, shown);
    page.RefreshUI();
}
