/*
 * Builds the schemas that map a field's place in a list to its name and property group. Bind sets
 * the current group and runs its declarations, which append to the chess and notice lists; Finish
 * then appends the shared fields the groups asked for, and Init links the relations between
 * finished kinds. The calls must come in that order, because list places serve as wire indexes and
 * Init stores pointers into the relation lists.
 */
#include "game/mapdata/fields/FieldsDefine.h"

#include "game/mapdata/fields/DefineBase.h"

#include <algorithm>

namespace Qel::MapData {

FieldsDefine& FieldsDefine::SetPosition(bool flag)
{
    IsPosition = flag;
    return *this;
}

FieldsDefine& FieldsDefine::SetChess(bool flag)
{
    IsChess = flag;
    return *this;
}

FieldsDefine& FieldsDefine::SetManage(bool flag)
{
    IsManage = flag;
    return *this;
}

FieldsDefine& FieldsDefine::BindBeDepend(std::string_view beDependKey, MapData::DataType dependType,
                                         std::string_view dependKey, bool isChess)
{
    // Index is the relation's place in the list, by which updates name it; a repeated key must not
    // take a new place.
    if (std::ranges::find(BeDepends, beDependKey, &BeDependDefine::BeDepend) == BeDepends.end())
        BeDepends.push_back({.Index = static_cast<int32_t>(BeDepends.size()),
                             .BeDepend = std::string(beDependKey),
                             .BeDependType = DataType,
                             .Depend = std::string(dependKey),
                             .DependType = dependType,
                             .IsChess = isChess});
    return *this;
}

FieldsDefine& FieldsDefine::Bind(std::string_view propType, DefineFieldInf declare)
{
    currentPropType = propType;
    declare(*this);
    return *this;
}

FieldDefine& FieldsDefine::Declare(std::string_view name)
{
    const std::string key(name);
    // The first group to declare a name keeps it, so a field in both channels is one entry. Map
    // nodes don't move, which keeps the pointers in the lists valid as more fields arrive.
    return fields.try_emplace(key, FieldDefine{key, currentPropType}).first->second;
}

FieldsDefine& FieldsDefine::BindNotice(FieldNames names)
{
    for (std::string_view name : names)
    {
        FieldDefine& field = Declare(name);
        // Taken before the push, so the first field gets 0. The index is a byte, which covers
        // places 0 to 255.
        field.NoticeIndex = static_cast<uint8_t>(NoticeProp.size());
        NoticeProp.push_back(&field);
    }
    return *this;
}

FieldsDefine& FieldsDefine::BindChess(FieldNames names)
{
    for (std::string_view name : names)
    {
        FieldDefine& field = Declare(name);
        field.ChessIndex = static_cast<uint8_t>(ChessProp.size());
        ChessProp.push_back(&field);
    }
    return *this;
}

FieldsDefine& FieldsDefine::BindNoticeExtend(FieldNames names)
{
    for (std::string_view name : names)
        NoticeExtend.push_back(&Declare(name));
    return *this;
}

FieldsDefine& FieldsDefine::BindChessExtend(FieldNames names)
{
    for (std::string_view name : names)
        ChessExtend.push_back(&Declare(name));
    return *this;
}

FieldsDefine& FieldsDefine::BindNoticeOther(FieldNames names)
{
    // If two groups ask for the same name, emplace keeps the first.
    for (std::string_view name : names)
        noticeOther.emplace(name, currentPropType);
    return *this;
}

FieldsDefine& FieldsDefine::BindChessOther(FieldNames names)
{
    for (std::string_view name : names)
        chessOther.emplace(name, currentPropType);
    return *this;
}

FieldsDefine& FieldsDefine::Finish()
{
    DefineBase::FDM().Finish(*this);
    return *this;
}

FieldsDefine& FieldsDefine::Init(const std::vector<FieldsDefine*>& kinds)
{
    for (BeDependDefine& relation : BeDepends)
        relation.BeDependIsPosition = IsPosition;
    for (const FieldsDefine* other : kinds)
    {
        for (BeDependDefine& relation : BeDepends)
            if (relation.DependType == other->DataType)
                relation.DependIsPosition = other->IsPosition;
        // If accounts list units by their "user", the unit kind finds that relation here and files
        // it under "user". The pointer leads into the other kind's BeDepends, so no relation may
        // be added there afterwards.
        for (const BeDependDefine& relation : other->BeDepends)
            if (relation.DependType == DataType)
                DependMap[relation.Depend] = {relation.Depend, &relation, other->IsPosition};
    }
    return *this;
}

const FieldDefine* FieldsDefine::Find(std::string_view name) const
{
    const auto found = fields.find(name);
    return found == fields.end() ? nullptr : &found->second;
}

const FieldsDefine* FieldsDefine::OfKind(MapData::DataType type)
{
    const auto found = std::ranges::find(FDMap, type, &FieldsDefine::DataType);
    return found == FDMap.end() ? nullptr : *found;
}

FieldsDefineManager& FieldsDefineManager::BindNotice(FieldNames names)
{
    Notice.insert(Notice.end(), names.begin(), names.end());
    return *this;
}

FieldsDefineManager& FieldsDefineManager::BindChess(FieldNames names)
{
    Chess.insert(Chess.end(), names.begin(), names.end());
    return *this;
}

FieldsDefineManager& FieldsDefineManager::Finish(FieldsDefine& fd)
{
    // The shared list sets the order, not the order of asking: with shared b, a and both asked
    // for, b gets the lower index.
    const auto bindAskedFor = [&](const auto& shared, const auto& asked, auto bind) {
        for (const std::string& name : shared)
            if (const auto group = asked.find(name); group != asked.end())
            {
                // Declare files a new field under the current group, so the asking group is
                // restored first.
                fd.currentPropType = group->second;
                (fd.*bind)({name});
            }
    };
    bindAskedFor(Notice, fd.noticeOther, &FieldsDefine::BindNotice);
    bindAskedFor(Chess, fd.chessOther, &FieldsDefine::BindChess);
    return *this;
}

}
