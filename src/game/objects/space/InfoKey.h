#pragma once

#include "engine/base/values/Value.h"

namespace Qel {

// The codes of the room process stream, whose messages are lists of entries [code, payload].
enum class InfoKey : uint8_t
{
    TargetKey,      // a row of a target definition
    ServerKey,      // [start time]
    MapKey,         // [number, random, type, x, y]
    Wait,           // [wait id, name]
    Confirm,        // to the server: the wait id
    MakeKey,        // [definition id, control type, relation]
    RelationKey,    // not used
    ObjectDataKey,  // value, category, value, category ...
    ActorDataKey,   // the same
    TaskKey,        // [task ids, data indexes]
    TaskProcessKey, // [task id, total]
    IdentityKey,    // the local player's side
    UiKey,          // anything, for the page
    DataKey,        // to the server: [data index, value, definition id]
    OpenMapKey,     // the name of a terrain
    MasterKey       // no payload
};

inline Value ProcessEntry(InfoKey code, Value payload)
{
    return ValueArray{uint8_t(code), std::move(payload)};
}

// Calls back with the code and payload of each entry. Throws DataError at the first malformed one.
template <class Call>
void ForEachProcessEntry(const Value& message, Call call)
{
    for (const Value& entry : message.Items())
    {
        const Value* payload = entry.Find(1);
        call(InfoKey(entry.At(0).ToByte()), payload ? *payload : Value());
    }
}

}
