/*
 * Keeps two value lists, built from the first two slots of a record, and changes them by updates.
 * An update names one list by its extend and either replaces that list whole or sets single places
 * in it by index.
 */
#include "game/rules/props/SyncProp.h"

#include "framework/client/logic/map/ChessData.h"
#include "game/mapdata/fields/FieldsDefine.h"

namespace Qel::MapData::Strategy {

SyncProp::SyncProp(const Value& record)
{
    if (record.IsNil())
        return;
    Notice.Reset(Wire::Records<Corvane::Logic::ExtendItem>(record.At(0)));
    Define.Reset(Wire::Records<Corvane::Logic::ExtendItem>(record.At(1)));
}

void SyncProp::DefineField(FieldsDefine& fd)
{
    fd.BindNoticeExtend({DefineType::NoticeExtend, DefineType::DefineExtend})
        .BindChessExtend({DefineType::DefineExtend});
}

void SyncProp::CheckExtend(std::string_view, const Corvane::Logic::UpdateExtendTotal& total) const
{
    if (total.Reset)
        return;
    for (const Corvane::Logic::UpdateExtend& change : total.List)
        DynamicList::CheckIndex(change.Key);
}

void SyncProp::UpdateExtend(std::string_view extend, const Corvane::Logic::UpdateExtendTotal& total,
                            UpdateResult&)
{
    if (extend != DefineType::NoticeExtend && extend != DefineType::DefineExtend)
        return;
    DynamicList& list = extend == DefineType::NoticeExtend ? Notice : Define;
    if (total.Reset)
        return list.Reset(*total.Reset);
    // Every key goes through the check before the first Set, so a key that makes the check throw
    // leaves the list as it was, not half updated.
    CheckExtend(extend, total);
    for (const Corvane::Logic::UpdateExtend& change : total.List)
        list.Set(change.Key, change.Value);
}

}
