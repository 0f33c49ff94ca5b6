/*
 * Loads the definitions that the game needs before it can start. OnInit registers the handlers,
 * OnUpdate sends all requests once StatusService reports init, and each answer raises a counter
 * and a percentage. When the counters for requests and answers meet, dataEnd is set, which
 * RoomPlugin waits for before it finishes the init phase. Room entries are handled apart from
 * this, as they come.
 */
#include "game/objects/plugins/DataPlugin.h"

#include "framework/attributes/AttrService.h"
#include "framework/client/Client.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/ui/BasePage.h"
#include "game/objects/services/ControlService.h"
#include "game/objects/services/DataService.h"
#include "game/objects/services/EngineService.h"
#include "game/objects/space/InfoKey.h"
#include "game/objects/space/StatusService.h"

namespace Qel {

namespace {

struct DefinitionTable
{
    SystemValue request;
    SystemValue answer;
    void (*load)(const Value& rows);
};

// OnInit and OnUpdate both walk this table, so a row added here is listened for, requested and
// counted without further changes.
std::array<DefinitionTable, 5> DefinitionTables()
{
    using Services::AttrService;
    return {{
        {SystemMessage::Ids().GetDataSkill, SystemEvent::Ids().DataSkill,
         [](const Value& rows) { EngineService::single()->SetSkills(rows); }},
        {SystemMessage::Ids().GetDataBuff, SystemEvent::Ids().DataBuff,
         [](const Value& rows) { EngineService::single()->SetBuffs(rows); }},
        {SystemMessage::Ids().GetDataObject, SystemEvent::Ids().DataObject,
         [](const Value& rows) { ControlService::single()->SetObjects(rows); }},
        {SystemMessage::Ids().GetDataAttr, SystemEvent::Ids().DataAttr,
         [](const Value& rows) { AttrService::single()->SetAttrs(rows); }},
        {SystemMessage::Ids().GetDataAttrGroup, SystemEvent::Ids().DataAttrGroup,
         [](const Value& rows) { AttrService::single()->SetGroups(rows); }},
    }};
}

void SetDataIndexes(uint8_t kind, const Value& pairs)
{
    // Each pair holds the value first and the index second, so {7, 3} calls SetIndex(kind, 3, 7).
    // An odd entry at the end is left out.
    for (size_t i = 0; i + 1 < pairs.Size(); i += 2)
        DataService::single()->SetIndex(kind, pairs.At(i + 1).ToInt32(), pairs.At(i).ToInt32());
}

}

void DataPlugin::OnInit(BaseGameSpace& gameSpace)
{
    // Stores the space that Page() needs below.
    PagePlugin::OnInit(gameSpace);
    for (const DefinitionTable& table : DefinitionTables())
    {
        const auto take = [this, load = table.load](Value rows) {
            // Counted before the load, so a table whose load throws still counts as answered.
            current++;
            load(rows);
            // Whole percent, rounded down: two answers to five requests give 40. The test for zero
            // covers an answer that comes before any request was sent.
            StatusService::single()->dataProcess = all == 0 ? 0 : current * 100 / all;
        };
        Page().On(table.answer, gameSpace.UntilDestroyed(take));
        // An answer without rows counts too, as an empty table; otherwise the counters would never
        // meet.
        Page().On(table.answer, gameSpace.UntilDestroyed([take] { take({}); }));
    }
}

GamePlugin::ServiceList DataPlugin::GetRequireService() const
{
    return {EngineService::single(), Services::AttrService::single(), StatusService::single(),
            DataService::single()};
}

void DataPlugin::OnUpdate()
{
    const auto status = StatusService::single();
    if (status->dataProcess == 0 && status->init)
    {
        for (const DefinitionTable& table : DefinitionTables())
        {
            all++;
            Page().Send(table.request);
        }
        // Any value above zero keeps the requests from being sent again, and lets the branch below
        // compare the counters from the next update on.
        status->dataProcess = 1;
    }
    else if (status->dataProcess > 0 && all == current)
        status->dataEnd = true;
}

void DataPlugin::OnProcessRoom(const Value& data)
{
    ForEachProcessEntry(data, [this](InfoKey code, const Value& payload) {
        if (code == InfoKey::ServerKey)
            Page().Send(SystemMessage::Ids().StartTime,
                        int32_t(Corvane::Client::FixTimestamp(payload.At(0).ToInt64())));
        else if (code == InfoKey::ObjectDataKey)
            SetDataIndexes(INFO_TYPE::ITEM, payload);
        else if (code == InfoKey::ActorDataKey)
            SetDataIndexes(INFO_TYPE::OBJECT, payload);
        else if (code == InfoKey::IdentityKey)
            DataService::single()->PlayerIdentity = payload.ToInt32();
    });
}

}
