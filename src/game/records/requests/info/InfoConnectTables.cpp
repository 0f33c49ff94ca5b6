/*
 * Answers from data held locally, without sending a request, so the callbacks run before these
 * functions return. Config without a key loads the config table and stores the parsed result as
 * referer data; the keyed Config reads from there and so depends on that load. The science and
 * power functions read their own tables the same way.
 */
#include "game/records/requests/InfoConnect.h"

#include "game/records/definitions/ConfigInfo.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/schema/Define.h"

namespace game::Corvane::InfoConnect {

using namespace project::core;
using namespace project::core::Corvane;

void Config(const Reply<Json>& reply)
{
    const Value rows = ConnectDefine::LoadData(ConfigData::type);
    const Json config = Json::Object();
    const bool isLoaded = RunGuarded("the table config", [&] {
        for (const Value& row : rows.Items())
        {
            const std::string key = row.At(0).ToText();
            // The first column names the entry and also selects the fields for the row, so rows of
            // one table can differ in shape.
            config.Set(key, Define::Parse(ConfigInfo::GetFields(key), row));
        }
    });
    // Leaves before the store below, so a half-filled config never replaces the referer data.
    if (!isLoaded)
        return reply.Fail();
    ConnectDefine::SetRefererData(ConfigData::type, config);
    reply.Done(config);
}

void Config(std::string_view key, const project::core::Schema& fields, const Reply<Json>& reply)
{
    reply.Done(Define::Refresh(fields, ConnectDefine::GetRefererData(ConfigData::type, key)));
}

void ScienceAll(const Reply<Json>& reply)
{
    reply.Done(Define::RefreshAll(ScienceData.fields(), ConnectDefine::GetRefererData(ScienceData.type)));
}

void Science(std::string_view key, const Reply<Json>& reply)
{
    reply.Done(Define::Refresh(ScienceData.fields(), ConnectDefine::GetRefererData(ScienceData.type, key)));
}

void LegionScienceAll(const Reply<Json>& reply)
{
    reply.Done(Define::RefreshAll(LegionScienceData.fields(),
                                  ConnectDefine::GetRefererData(LegionScienceData.type)));
}

void LegionScience(std::string_view key, const Reply<Json>& reply)
{
    reply.Done(Define::Refresh(LegionScienceData.fields(),
                               ConnectDefine::GetRefererData(LegionScienceData.type, key)));
}

void Power(std::string_view unitId, std::string_view key, const Reply<Json>& reply)
{
    // This table has two levels: unitId picks the group, then key picks the power within it.
    reply.Done(
        Define::Refresh(PowerData.fields(), ConnectDefine::GetRefererData(PowerData.type, unitId)[key]));
}

}
