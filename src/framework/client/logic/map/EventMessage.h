#pragma once

#include "engine/base/values/Value.h"

namespace Qel::Corvane::Logic {

// One event on a map: an attack, a level change, a move. It comes from the server or is built locally.
struct EventMessage
{
    EventMessage() = default;
    // Reads the five slots of the wire and stamps the local time. Throws DataError.
    explicit EventMessage(const Value& data);
    // Nil gives none.
    static std::optional<EventMessage> OrNone(const Value& data);

    // The cells that Params holds in their packed form.
    std::vector<Vec2i> ParseParamsToVector2() const;

    Value Content; // bytes of MessagePack, or nil
    uint8_t Event = 0;
    Value Params;            // an array, or nil
    bool Persistent = false; // a lasting state of the object, and not something that happens once
    uint16_t Range = 0;      // bit n-1: visible at view level n
    int64_t Time = 0;        // Unix milliseconds
};

}
