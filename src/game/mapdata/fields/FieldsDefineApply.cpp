/*
 * Applies a block record, a block update or a notice to an object and collects what changed in the
 * object's own change set. FieldApplier resolves each wire index through the chess or notice lists
 * of the schema to a property group of the object. It runs over the indexed fields and extensions
 * twice, first only checking them, then storing them and recording the changes. An update goes on
 * to the relation lists, and both paths end by keeping a persistent message.
 */
#include "framework/client/logic/map/ChessData.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/mapdata/fields/DataInfo.h"
#include "game/mapdata/fields/DefineBase.h"
#include "game/mapdata/fields/FieldsDefine.h"
#include "game/mapdata/fields/UpdateResult.h"

#include <algorithm>
#include <utility>

namespace Qel::MapData {

namespace {

using Corvane::Logic::UpdateExtendTotal;
using Corvane::Logic::UpdatePublicData;

// One record or update on its way into an object. All of it is checked before any of it is applied.
class FieldApplier
{
public:
    using FieldList = std::vector<const FieldDefine*>;

    FieldApplier(DataInfo& info, const FieldList& fields, const FieldList& extends)
        : info(info), result(info.GetResult()), fields(fields), extends(extends)
    {
    }

    UpdateResult& Create(const Corvane::Logic::ChessData& record)
    {
        // A value that doesn't fit throws here, while the object and its last change set are still
        // untouched.
        for (size_t i = 0; i < record.Props.Size(); ++i)
            CheckField(i, record.Props.At(i));
        for (size_t i = 0; i < record.Extends.size(); ++i)
            CheckExtend(i, {{}, record.Extends[i]});

        result.Clear();
        // The position comes apart from the indexed fields. Its former value is dropped, so this
        // step lists no change.
        Value former;
        if (UpdateProp* group = info.Receive(FieldsDefine::PositionProp))
            group->UpdateField(DefineBase::Position,
                               Corvane::Logic::SerializeInt::Vector2Byte(record.Position), former);

        size_t index = 0;
        for (const Value& value : record.Props.Items())
            Field(index++, value);
        for (size_t i = 0; i < record.Extends.size(); ++i)
            if (const FieldDefine* extend = Extend(i, {{}, record.Extends[i]}))
                result.AddExtend(extend->Prop);
        return End(record.Message);
    }

    UpdateResult& Update(const UpdatePublicData& update)
    {
        // Without an existing object the change set is empty, and fields, lists and message are
        // left alone.
        if (!update.IsExist)
        {
            result.Clear();
            return result;
        }
        const auto extendChanges = update.ParseExtend();
        for (const auto& change : update.Props)
            CheckField(change.Key, change.Value);
        for (const auto& [index, total] : extendChanges)
            CheckExtend(index, total);

        result.Clear();
        for (const auto& change : update.Props)
            Field(change.Key, change.Value);
        for (const auto& [index, total] : extendChanges)
            if (const FieldDefine* extend = Extend(index, total))
                RecordExtend(extend->Prop, total);

        Relations(update.ListId, &DataInfo::ListId, result.DependId);
        Relations(update.ListNo, &DataInfo::ListNo, result.DependNo);
        Relations(update.ListNode, &DataInfo::ListNode, result.DependNode);
        return End(update.Message);
    }

private:
    UpdateProp* GroupOf(const FieldList& list, size_t index)
    {
        // An index past the list and a group the object lacks both give null, and the callers skip
        // the entry. With three fields, index 3 is already unknown.
        return index < list.size() ? info.Receive(list[index]->PropType) : nullptr;
    }

    void CheckField(size_t index, const Value& value)
    {
        if (const UpdateProp* group = GroupOf(fields, index))
            group->CheckField(fields[index]->Prop, value);
    }

    void CheckExtend(size_t index, const UpdateExtendTotal& total)
    {
        if (const UpdateProp* group = GroupOf(extends, index))
            group->CheckExtend(extends[index]->Prop, total);
    }

    void Field(size_t index, const Value& value)
    {
        Value old;
        UpdateProp* group = GroupOf(fields, index);
        // UpdateField returns false when the stored value stays the same, so resending a value
        // records no change.
        if (group && group->UpdateField(fields[index]->Prop, value, old))
            result.AddField(fields[index]->Prop, std::move(old));
    }

    // None when the object has no such extension.
    const FieldDefine* Extend(size_t index, const UpdateExtendTotal& total)
    {
        UpdateProp* group = GroupOf(extends, index);
        if (!group)
            return nullptr;
        group->UpdateExtend(extends[index]->Prop, total, result);
        return extends[index];
    }

    void RecordExtend(std::string_view name, const UpdateExtendTotal& total)
    {
        // A reset is recorded by name alone; otherwise changes to elements 2 and 5 are recorded
        // one by one under their indexes.
        if (total.Reset)
            return result.AddExtend(name);
        for (const auto& change : total.List)
            result.AddExtend(name, change.Index);
    }

    template <class Change, class Member>
    void Relations(const std::vector<Change>& changes,
                   std::vector<Member>* (DataInfo::*listOf)(std::string_view), std::vector<uint8_t>& changed)
    {
        const FieldsDefine* kind = changes.empty() ? nullptr : FieldsDefine::OfKind(info.GetDataType());
        if (!kind)
            return;
        for (const Change& change : changes)
        {
            // The explicit test for negative keys is needed: cmp_greater_equal compares true
            // values, so -1 would count as below the size and reach the subscript.
            if (change.Key < 0 || std::cmp_greater_equal(change.Key, kind->BeDepends.size()))
                continue;
            if (std::vector<Member>* list = (info.*listOf)(kind->BeDepends[change.Key].BeDepend))
            {
                Toggle(*list, change.Value, change.Logic);
                // Recorded even when Toggle found the member already in the wanted state.
                changed.push_back(static_cast<uint8_t>(change.Key));
            }
        }
    }

    // A member is never listed twice: the account's own notices may have added it already.
    template <class Member, class Key = std::identity>
    static void Toggle(std::vector<Member>& list, const Member& member, bool add, Key key = {})
    {
        // With {3, 7}, adding 7 or removing 9 changes nothing, and removing 3 leaves {7}.
        const auto found = std::ranges::find(list, std::invoke(key, member), key);
        if (add && found == list.end())
            list.push_back(member);
        else if (!add && found != list.end())
            list.erase(found);
    }

    static void Toggle(std::vector<MapNode>& list, const Value& position, bool add)
    {
        // The update gives only a cell, so nodes are matched by position and an added one has an
        // empty name. The fourth argument selects the template above instead of this overload.
        Toggle(list, MapNode("", Corvane::Logic::SerializeInt::Byte2Vector(position)), add,
               &MapNode::Position);
    }

    UpdateResult& End(const std::optional<Corvane::Logic::EventMessage>& message)
    {
        if (message && message->Persistent)
            info.SetMessage(*message);
        return result;
    }

    DataInfo& info;
    UpdateResult& result;
    const FieldList& fields;
    const FieldList& extends;
};

}

UpdateResult& FieldsDefine::CreateRender(DataInfo& info, const Corvane::Logic::ChessData& chessData) const
{
    // The applier is gone after this line, but the reference is to the object's own change set,
    // which holds until the next record or update refills it.
    return FieldApplier(info, ChessProp, ChessExtend).Create(chessData);
}

UpdateResult& FieldsDefine::UpdateRender(DataInfo& info, const UpdatePublicData& update) const
{
    return FieldApplier(info, ChessProp, ChessExtend).Update(update);
}

UpdateResult& FieldsDefine::UpdateNotice(DataInfo& info, const UpdatePublicData& update) const
{
    // Notices count by their own lists, so the same index can name another field than in block
    // data.
    return FieldApplier(info, NoticeProp, NoticeExtend).Update(update);
}

}
