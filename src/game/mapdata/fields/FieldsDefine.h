#pragma once

#include "game/mapdata/wire/Codes.h"

#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Qel::Corvane::Logic {
struct ChessData;
struct UpdatePublicData;
}

namespace Qel::MapData {

class DataInfo;
class FieldsDefine;
class UpdateResult;

using FieldNames = std::initializer_list<std::string_view>;
// Declares the fields of one property group: the group's static DefineField.
using DefineFieldInf = void (*)(FieldsDefine& fd);

struct FieldDefine
{
    std::string Prop;
    std::string PropType; // the group that stores it
    // 0 also when that channel does not carry it.
    uint8_t ChessIndex = 0;
    uint8_t NoticeIndex = 0;
};

// A relation as the kind sees it that others depend on: an account lists the units whose "user" names it.
struct BeDependDefine
{
    int32_t Index = 0;
    std::string BeDepend; // the list's key
    DataType BeDependType;
    std::string Depend; // the field of the depending object
    DataType DependType;
    bool IsChess = false;
    bool BeDependIsPosition = false;
    bool DependIsPosition = false;
};

// The same relation as the depending kind sees it.
struct DependDefine
{
    std::string Key;
    const BeDependDefine* Be = nullptr;
    bool IsPosition = false; // the field holds position bytes
};

// The schema of one kind of map object. The server names a field by its place in a list: the chess list for
// block data, the notice list for notices. Both sides build the lists in the same order, so the order of the
// binding calls is part of the protocol. Built once at the start, then read by any thread.
class FieldsDefine
{
public:
    FieldsDefine(MapData::DataType type, std::string_view key) : DataType(type), DataKey(key) {}
    FieldsDefine(const FieldsDefine&) = delete;
    FieldsDefine& operator=(const FieldsDefine&) = delete;

    FieldsDefine& SetPosition(bool flag);
    FieldsDefine& SetChess(bool flag);
    FieldsDefine& SetManage(bool flag);
    // A key that is already there changes nothing.
    FieldsDefine& BindBeDepend(std::string_view beDependKey, MapData::DataType dependType,
                               std::string_view dependKey, bool isChess);
    // What `declare` binds belongs to this group.
    FieldsDefine& Bind(std::string_view propType, DefineFieldInf declare);
    FieldsDefine& BindNotice(FieldNames names);
    FieldsDefine& BindChess(FieldNames names);
    FieldsDefine& BindNoticeExtend(FieldNames names);
    FieldsDefine& BindChessExtend(FieldNames names);
    // Asks for shared fields. Finish binds them behind all others, to the group that asked.
    FieldsDefine& BindNoticeOther(FieldNames names);
    FieldsDefine& BindChessOther(FieldNames names);
    FieldsDefine& Finish();
    // Links the relations, once all kinds are built.
    FieldsDefine& Init(const std::vector<FieldsDefine*>& kinds);

    // Apply a full block record, a block update and a notice, and return the object's change set. Unknown
    // indexes are passed over. A value that does not fit throws DataError, and nothing is changed.
    UpdateResult& CreateRender(DataInfo& info, const Corvane::Logic::ChessData& chessData) const;
    UpdateResult& UpdateRender(DataInfo& info, const Corvane::Logic::UpdatePublicData& update) const;
    UpdateResult& UpdateNotice(DataInfo& info, const Corvane::Logic::UpdatePublicData& update) const;

    // A field or an extension; none for an unknown name.
    const FieldDefine* Find(std::string_view name) const;
    // The schema that FDMap holds for a kind, or none.
    static const FieldsDefine* OfKind(MapData::DataType type);

    // Set by the game before the first object is made: all kinds, and the group that stores positions.
    static inline std::vector<FieldsDefine*> FDMap;
    static inline std::string_view PositionProp;

    const MapData::DataType DataType;
    const std::string DataKey;
    bool IsPosition = false; // its objects are named by their cell
    bool IsChess = false;    // block data carries it
    bool IsManage = false;
    // In the order of their indexes on the wire.
    std::vector<const FieldDefine*> ChessProp, NoticeProp;
    std::vector<const FieldDefine*> ChessExtend, NoticeExtend;
    std::vector<BeDependDefine> BeDepends;
    std::map<std::string, DependDefine, std::less<>> DependMap;

private:
    friend class FieldsDefineManager;

    FieldDefine& Declare(std::string_view name);

    std::map<std::string, FieldDefine, std::less<>> fields;
    // Shared fields that were asked for, each with the group that asked.
    std::map<std::string, std::string> chessOther, noticeOther;
    std::string currentPropType;
};

// The fields that any kind may carry at the end of its lists. DefineBase::FDM is the one that counts.
class FieldsDefineManager
{
public:
    FieldsDefineManager& BindNotice(FieldNames names);
    FieldsDefineManager& BindChess(FieldNames names);
    FieldsDefineManager& Finish(FieldsDefine& fd);

    std::vector<std::string> Chess;
    std::vector<std::string> Notice;
};

}
