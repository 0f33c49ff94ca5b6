/*
 * Keeps a building's model, plate, range ring, buffs and territory in step with its record.
 * InitData takes the first record; UpdateData takes the later ones, works out what changed and
 * refreshes the parts that depend on it. Messages play attacks and hits and rebuild the skin.
 * Skin, plate and ring may each be absent, so the helpers test for them and skip what they cannot
 * show; Show and ShowPanel therefore push the whole state again.
 */
#include "game/battlefield/elements/BuildElement.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/base/json/Json.h"
#include "framework/client/logic/map/EventMessage.h"
#include "framework/ui/WidgetSound.h"
#include "framework/ui/overlays/OverlayService.h"
#include "framework/ui/texts/LocalText.h"
#include "game/battlefield/ground/AreaService.h"
#include "game/battlefield/markers/ShowRange.h"
#include "game/battlefield/panels/BuildPanel.h"
#include "game/battlefield/skins/BuffManager.h"
#include "game/battlefield/skins/BuildSkin.h"
#include "game/objects/bases/BaseEngine.h"
#include "game/rules/battle/Global.h"
#include "game/rules/payloads/MessageEvent.h"
#include "game/rules/payloads/Messages.h"
#include "game/rules/props/FieldKeys.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Build.h"

namespace Velkarn::Elements {

const FieldTable& BuildElement::Fields()
{
    static const FieldTable table = FieldTable::Of<BuildElement>("BuildElement").Base<BattleElement>();
    return table;
}

BuildSkin* BuildElement::BuildSkin() const
{
    return buildSkin.Get();
}

Vec2i BuildElement::Offset() const
{
    return data->GetPosition();
}

float BuildElement::range() const
{
    // Size 1 gives 0 and size 3 gives 2; without a skin it is 0 too.
    return buildSkin ? buildSkin->size - 1 : 0;
}

Value BuildElement::GetId() const
{
    // Before InitData there is no record, and the id is empty.
    return data ? data->GetId() : Value();
}

float BuildElement::GetRadius() const
{
    return buildSkin ? buildSkin->GetRadius() : 0;
}

float BuildElement::GetHeight() const
{
    return buildSkin ? buildSkin->GetHeight() : 0;
}

SceneObject* BuildElement::GetHit(Qel::Cast* cast)
{
    return buildSkin ? buildSkin->GetHit(cast) : &Object();
}

Qel::CastSkin* BuildElement::GetCastObject() const
{
    return buildSkin.Get();
}

bool BuildElement::Trains() const
{
    return data->MapProp.Key == "base" || data->MapProp.Key == "train";
}

Json BuildElement::GetValue() const
{
    const ShowAttr& attr = data->AbilityProp.Attr;
    // Online, only its owner knows them. Every build has some defence.
    if (attr.Defense() == 0)
        return Json::Array();
    const auto entry = [](const char* name, Json value) {
        return Json::Object({{"key", name}, {"value", value}});
    };
    const auto time = [&](int32_t milliseconds) {
        // Division of whole numbers drops the rest: 2500 milliseconds show as 2 seconds.
        return entry("time", Format(Qel::LookUp("seconds", Qel::TextGroup::Language), milliseconds / 1000));
    };
    if (Trains())
        return Json::Array({entry("defense", attr.Defense()), entry("health", attr.RecoveryValue()),
                            time(attr.RecoverySpeed())});
    if (data->MapProp.Key == "tower")
        return Json::Array(
            {entry("shoot", attr.Attack()), entry("defense", attr.Defense()), time(attr.AttackSpeed())});
    return Json::Array();
}

void BuildElement::InitData(const std::shared_ptr<Build>& build)
{
    data = build;
    // Set directly and not through HearOwner, so a building that merely appears plays no sound of
    // gain or loss.
    isOwn = Global::GetRelation(*data) == Relation::Self;
    RefreshSkin();
    RefreshTerritory();
    Refresh();
}

void BuildElement::UpdateData(const std::shared_ptr<Build>& build, const UpdateResult& result)
{
    namespace Keys = Qel::MapData::Strategy::DefineType;
    // The flags build on each other: a new record implies a new owner, side and kind, whatever the
    // result names. If only the owner arrives, Account differs from lastAccount, so newOwner and
    // newSide are set while newKind stays false; territory, colours and the name on the plate
    // follow, but the skin stays.
    const bool newRecord = std::exchange(data, build) != build;
    // Online, the owner of a foreign build arrives later, in an update without changed fields.
    const bool newOwner = newRecord || data->Account != lastAccount;
    const bool newSide = newOwner || result.IsChangeField(Keys::Identity);
    const bool newKind = newRecord || result.IsChangeField(Keys::Key);
    if (newRecord)
        RefreshSkin();
    // This overwrites lastAccount, so newOwner has to be worked out before it.
    if (newOwner)
        RefreshTerritory();
    if (newSide)
    {
        ShowSide();
        HearOwner();
    }
    // The side matters here as well, because the plate of a base carries its owner's name.
    if (newSide || newKind)
        ShowKind();
    // The kind decides whether the plate runs a recovery timer, so a new kind redraws the health
    // too.
    if (newKind || result.IsChangeField(Keys::Health))
        ShowHealth();
    // A raised tower reaches further, whichever fields the update names.
    RefreshRange();
    // The manager goes first, since ShowBuffs reads its list from there.
    if (result.IsChangeExtend(Keys::BuffAbilityExtend))
        BuffManager->Refresh(*data->AbilityProp.BuffAbilityExtend);
    if (newRecord || result.IsChangeExtend(Keys::BuffAbilityExtend))
        ShowBuffs();
    if (Panel && (newRecord || result.IsChangeField(Keys::AttrAbility)))
        Panel->ShowValue(GetValue());
}

void BuildElement::OnMessage(const EventMessage& message)
{
    namespace Event = Qel::MapData::Strategy::MessageEvent;
    LogMessage(message);
    // While hidden, a message is logged and has no other effect.
    if (!show)
        return;
    switch (message.Event)
    {
    case Event::Arrive:
        if (buildSkin)
            buildSkin->Hit();
        break;
    case Event::Attack:
        return Attack(ReadSkillMessage(message.Content));
    case Event::Upgrade:
    case Event::OnUpgrade:
        if (isOwn)
            Qel::PlaySound(Qel::SoundType::Special, {});
        return RefreshSkin();
    case Event::Build:
    case Event::OnBuild:
        return RefreshSkin();
    }
}

// Turns the turret before the cast goes on to the base class. Without a target or a skin it skips
// the turn and still casts.
void BuildElement::OnCast(Qel::BaseEngine& engine, const Qel::Skill& skill, const Direct* direct)
{
    // Near the height of the turret, which would otherwise bow to a squad at its foot.
    if (const Qel::Life* target = engine.GetTarget(); target && buildSkin)
        buildSkin->LookAt(target->GetPosition() + Vec3f{0, GetHeight() * 0.7f, 0});
    BattleElement::OnCast(engine, skill, direct);
}

void BuildElement::RefreshSkin()
{
    ClearSkin();
    // The template is named by kind and level: a tower of level 2 takes "Build/tower_2". If there
    // is none, buildSkin stays empty and the size, radius and height read 0.
    SetSkin(Format("Build/{0}_{1}", data->MapProp.Key, data->AbilityProp.Level));
    buildSkin = skin ? skin->Find<::BuildSkin>() : nullptr;
    if (buildSkin)
        buildSkin->Init(*this);
    // While hidden, side and buffs are left to Show, which sets both.
    if (!show)
        return;
    ShowSide();
    if (buildSkin)
        buildSkin->Change();
    InitBuffs();
}

void BuildElement::ClearSkin()
{
    // Or the next build that takes this skin would show the effects and the selection.
    BuffManager->Clear();
    // Cancel works through buildSkin, so it has to come before the reference is dropped, and the
    // base class gives up the skin last.
    Cancel();
    buildSkin = nullptr;
    BattleElement::ClearSkin();
}

void BuildElement::InitBuffs()
{
    BuffManager->Init(data->AbilityProp.BuffAbilityExtend.get(), buildSkin.Get());
}

// Moves the cell from the old owner's territory to the new one's. A build without an owner joins
// none.
void BuildElement::RefreshTerritory()
{
    LeaveTerritory();
    lastAccount = data->Account;
    if (lastAccount)
        Qel::AreaService::single()->Join(lastAccount, Offset());
}

void BuildElement::LeaveTerritory()
{
    // Leaves the account that was joined, even if the record names another by now. The exchange
    // empties lastAccount, so a second call does nothing.
    if (const auto account = std::exchange(lastAccount, nullptr))
        Qel::AreaService::single()->Leave(*account, Offset());
}

void BuildElement::RefreshRange()
{
    // A build that is no longer a tower loses its ring here.
    if (data->MapProp.Key != "tower")
        return ClearPlugin(ShowRange);
    SetPlugin(ShowRange, "ShowRange");
    // A hidden tower keeps its ring at size 0, and Show calls this again to give it the view
    // range.
    if (ShowRange)
        ShowRange->SetSize(show ? data->AbilityProp.View : 0);
}

void BuildElement::ShowSide()
{
    const Identity identity = Global::GetIdentity(data->GetIdentity());
    const Relation relation = Global::GetRelation(*data);
    if (buildSkin)
        buildSkin->Set(identity, Group::None, relation);
    if (Panel)
        Panel->Set(identity, Group::None, relation);
}

void BuildElement::HearOwner()
{
    // Compares with the last known state, so it sounds once per change: Finish when the build
    // becomes the player's, Event when it stops being his. A change between two other owners is
    // silent.
    const bool wasOwn = std::exchange(isOwn, Global::GetRelation(*data) == Relation::Self);
    if (wasOwn != isOwn)
        Qel::PlaySound(isOwn ? Qel::SoundType::Finish : Qel::SoundType::Event, {});
}

void BuildElement::ShowKind()
{
    if (!Panel)
        return;
    Panel->SetKey(data->MapProp.Key);
    Panel->isBase = data->MapProp.Key == "base";
    // Only a base with a known owner has a name; otherwise the empty text removes what an earlier
    // record left.
    Panel->SetName(Panel->isBase && data->Account ? data->Account->Name.value_or("") : "");
}

void BuildElement::ShowHealth()
{
    if (!Panel)
        return;
    Panel->SetNum(data->BattleProp.Health);
    // The timer counts from the last recovery, and kinds that do not train have none to show.
    if (Trains())
        Panel->SetTime(data->AbilityProp.LastRecoveryTime,
                       float(data->AbilityProp.Attr.RecoverySpeed() / 1000));
    else
        Panel->Clear();
}

void BuildElement::Show()
{
    BattleElement::Show();
    // Reads show, so it follows the call to the base class.
    RefreshRange();
    ShowSide();
    InitBuffs();
    Log("Show");
}

void BuildElement::Hide()
{
    BattleElement::Hide();
    BuffManager->Clear();
    if (ShowRange)
        ShowRange->SetSize(0);
    Log("Hide");
}

void BuildElement::ShowPanel()
{
    const auto overlays = Qel::OverlayService::single();
    // Fills Panel on success. The plate outlives its closing, so the tests of Panel elsewhere ask
    // whether it exists, not whether it is on screen.
    overlays->OpenOverlayItem(panelKey + "Build", Panel, this);
    if (!Panel)
        return;
    Panel->Init(*this);
    ShowBuffs();
    ShowSide();
    ShowKind();
    Panel->ShowValue(GetValue());
    ShowHealth();
    // Or it would show for a frame where it was last.
    overlays->Update(Panel.Get());
}

void BuildElement::HidePanel()
{
    // CoreElement also calls this for a panel that was never opened, on the first refresh and on
    // recovery.
    if (!Panel)
        return;
    Panel->Clear();
    Qel::OverlayService::single()->CloseOverlayItem(Panel.Get());
}

void BuildElement::ShowBuffs()
{
    if (Panel)
        Panel->RefreshBuff(BuffManager->GetSimpleBuffList());
}

void BuildElement::Select()
{
    if (show && buildSkin)
        buildSkin->Select();
}

void BuildElement::Cancel()
{
    // Unlike Select it does not ask for show, because ClearSkin must also remove the selection
    // from a hidden build.
    if (buildSkin)
        buildSkin->Cancel();
}

void BuildElement::OnRecovery()
{
    BattleElement::OnRecovery();
    covered = nullptr;
    // Needs the record for the cell, which is why data is still kept at this point.
    LeaveTerritory();
    ClearPlugin(ShowRange);
    ClearSkin();
}

}
