#pragma once

#include "game/mapdata/wire/BaseData.h"
#include "game/mapdata/wire/PositionInt.h"

namespace Qel::Corvane::Logic {
struct EventMessage;
struct UpdateExtendTotal;
}

// The interfaces through which a schema applies the server's changes to the client's objects.
namespace Qel::MapData {

class UpdateResult;

class BaseProp
{
public:
    virtual ~BaseProp() = default;
    // Nil for an unknown key.
    virtual Value GetField(std::string_view key) const = 0;
};

class UpdateProp : public BaseProp
{
public:
    // Returns whether the stored value changed, and then the former one in `old`. A value that does not
    // convert throws DataError and leaves the field as it was.
    virtual bool UpdateField(std::string_view key, const Value& value, Value& old) = 0;
    virtual void UpdateExtend(std::string_view extend, const Corvane::Logic::UpdateExtendTotal& total,
                              UpdateResult& result) = 0;
    // Throw what those two would throw, and change nothing.
    virtual void CheckField(std::string_view key, const Value& value) const = 0;
    virtual void CheckExtend(std::string_view /*extend*/, const Corvane::Logic::UpdateExtendTotal&) const {}
};

// An object that is made of property groups.
class PropDefineData : public DefineData, public UpdateProp
{
public:
    // The objects from which this one inherits values.
    virtual std::vector<PropDefineData*> Inherits() = 0;
    // The group of that name; none when the object has no such group.
    virtual UpdateProp* Receive(std::string_view propType) = 0;
};

// An object that the server keeps up to date. One thread at a time may change it.
class DataInfo : public PropDefineData
{
public:
    // Its own change set, which each record and update fills anew.
    virtual UpdateResult& GetResult() = 0;
    // Keeps a message that stays on the object.
    virtual void SetMessage(const Corvane::Logic::EventMessage& message) = 0;

    // The list behind a relation, by the relation's key; none when the object keeps no such list.
    virtual std::vector<std::string>* ListId(std::string_view /*relation*/) { return nullptr; }
    virtual std::vector<int32_t>* ListNo(std::string_view /*relation*/) { return nullptr; }
    virtual std::vector<MapNode>* ListNode(std::string_view /*relation*/) { return nullptr; }
};

}
