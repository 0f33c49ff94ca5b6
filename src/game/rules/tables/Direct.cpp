/*
 * Reads a direct and its transmit setting from the cells of a table row, and decides which targets
 * and identities the direct accepts. The cells are taken in slot order, so the reads can't be
 * rearranged freely. The target checks use the TargetSelect map filled while reading, and resolve
 * a key to an id through DefineManager.
 */
#include "game/rules/tables/Direct.h"

#include "engine/base/Log.h"
#include "framework/core/tables/RowReader.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/IdentityData.h"

#include <algorithm>

namespace Qel::MapData::Strategy {

namespace {

struct TargetChoice
{
    explicit TargetChoice(const Value& cells)
    {
        RowReader row(cells);
        dataType = row.Integer("dataType");
        ids = row.List<int32_t>("ids");
    }

    int32_t dataType = 0;
    std::vector<int32_t> ids;
};

struct DirectDefine
{
    explicit DirectDefine(const Value& cell) : number(cell.ToInt32()) {}

    int32_t number;
};

// A row may end before each of these three groups of slots.
void ReadOptionalSlots(RowReader& row, Direct& direct)
{
    if (!row.HasMore())
        return;
    for (const TargetChoice& choice : row.List<TargetChoice>("targetSelect"))
    {
        // Choices of the same data type are merged into one list. The entry is created even when
        // the choice has no ids, and ValidTarget takes an empty list as all rows allowed.
        std::vector<int32_t>& ids = direct.TargetSelect[choice.dataType];
        ids.insert(ids.end(), choice.ids.begin(), choice.ids.end());
    }

    if (!row.HasMore())
        return;
    if (const auto define = row.Optional<DirectDefine>("define"))
    {
        direct.Define = define->number;
        direct.DefineLevel = row.Integer("defineLevel");
    }
    else
        row.Skip("defineLevel");

    if (!row.HasMore())
        return;
    direct.TransmitSetting = row.Optional<TransmitSetting>("transmit");
    if (direct.TransmitSetting)
        direct.TransmitEffect = row.Record<StrategyEffect>("transmitEffect");
}

}

TransmitSetting::TransmitSetting(const Value& cells)
{
    RowReader row(cells);
    Type = row.Integer("type");
    const std::vector<int32_t> actions = row.List<int32_t>("triggerActions");
    CanCover = row.Boolean("canCover");
    DirectId = row.Integer("directId");
    for (const int32_t action : actions)
    {
        // Actions 1 and 3 set bits 0 and 2, which gives 1 + 4 = 5. The mask keeps the shift within
        // 0 to 31, so action 33 lands on the same bit as action 1.
        TriggerAction |= static_cast<int32_t>(1u << ((static_cast<uint32_t>(action) - 1) & 31));
        ::Log::NotAnError("transmit action:{0}->{1}", action, TriggerAction);
    }
}

Direct::Direct(const Value& cells)
{
    RowReader row(cells);
    Id = row.Integer("id");
    Icon = row.AnyText("icon");
    IconType = row.AnyText("iconType");
    Range = row.ConvertedByte("range");
    MaxDistance = row.ConvertedByte("maxDistance");
    AutoMove = row.Boolean("autoMove");
    CoolTime = row.Integer("coolTime");
    ReadyTime = row.Integer("readyTime");
    CastTime = row.Integer("castTime");
    SustainedTime = row.Integer("sustainedTime");
    IntervalTime = row.Integer("intervalTime");
    Multi = row.ConvertedByte("multi");
    TargetIdentity = Strategy::TargetIdentity(row.Integer("targetIdentity"));
    Mode = static_cast<DirectMode>(row.ConvertedByte("mode"));
    AutoMode = row.ConvertedByte("autoMode");
    AutoType = row.ConvertedByte("autoType");
    TargetMode = Strategy::TargetMode(row.ConvertedByte("targetMode"));
    OperationId = row.Integer("operationId");
    ReleaseType = static_cast<Strategy::ReleaseType>(row.ConvertedByte("releaseType"));
    Params = row.List<std::string>("params");
    const Value defaults = row.Array("default");
    TriggerEvent = row.Integer("triggerEvent");
    Effect = row.Raw("effect");
    Name = row.AnyText("name");
    Desc = row.AnyText("desc");
    ReadOptionalSlots(row, *this);

    Default.assign(defaults.Items().begin(), defaults.Items().end());
    // ReleasesSkill looks at Mode and ReleaseType, so both must be read by now. For these directs
    // an empty array throws in DefaultAt, while a cell that is no array leaves SkillId at 0.
    if (defaults.IsArray() && (Mode == DirectMode::Main || Mode == DirectMode::Repair || ReleasesSkill()))
        SkillId = DefaultAt(0).ToInt32();
}

const Value& Direct::DefaultAt(size_t index) const
{
    // The message gives the length needed, not the index: asking for index 2 reports 3 values.
    if (index >= Default.size())
        throw DataError(Format("slot 20 default: direct {0} needs {1} values there", Id, index + 1));
    return Default[index];
}

bool Direct::ReleasesSkill() const
{
    using enum Strategy::ReleaseType;
    return Mode == DirectMode::Release &&
           (ReleaseType == Attack || ReleaseType == MapArea || ReleaseType == Anti);
}

bool Direct::ValidTarget(DataType dataType, int32_t id) const
{
    // A data type that isn't in the map is refused outright; one with an empty list accepts any
    // id.
    const auto found = TargetSelect.find(dataType.Value());
    return found != TargetSelect.end() &&
           (found->second.empty() || std::ranges::count(found->second, id) > 0);
}

bool Direct::ValidTarget(DataType dataType, std::string_view key) const
{
    // An empty key becomes id 0 without a lookup, which would throw. It then passes if the list
    // for its type is empty or contains 0.
    return ValidTarget(dataType, key.empty() ? 0 : DefineManager::single().TargetId(dataType, key));
}

bool Direct::ValidIdentity(const IdentityData& a, const IdentityData& b) const
{
    // The releaser's own objects pass without comparing identities, if the direct allows it.
    // Account 0 means no owner, so two objects without one don't count as belonging together.
    if (TargetIdentity.Contain(DefineType::SelfTargetIdentity) && a.GetAccountId() != 0 &&
        a.GetAccountId() == b.GetAccountId())
        return true;
    return ValidIdentity(a.GetIdentity(), b.GetIdentity());
}

bool Direct::ValidIdentity(int32_t a, int32_t b) const
{
    return DefineType::IsTargetIdentity(a, b, TargetIdentity);
}

}
