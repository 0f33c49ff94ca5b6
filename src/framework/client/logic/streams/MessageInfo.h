#pragma once

#include "engine/base/maths/Rounding.h"

#include <algorithm>
#include <cstdint>
#include <string>

namespace Qel::Corvane::Logic {

class NetworkEsse;

// Who may call a method on all clients.
enum class MessageExcuter : uint8_t
{
    Owner,
    Agent,
    Observe
};

// The upper bits of a method's number on the wire; the lower six are the number.
enum class MessageType : uint8_t
{
    None = 0,
    Cancel = 64,   // ends a standing call
    Standing = 128 // also reaches clients that come later
};
inline constexpr uint8_t methodMask = 63;

// What is said of a method that can be called on all clients.
struct Message
{
    std::string method;
    MessageExcuter me = MessageExcuter::Owner;
    MessageType type = MessageType::None;
};

inline Message StandingMessage(std::string method, bool cancel = false)
{
    return {std::move(method), MessageExcuter::Agent, cancel ? MessageType::Cancel : MessageType::Standing};
}

// The frames in which a networked object last heard of its sender, for the views that smooth what comes.
struct MessageInfo
{
    NetworkEsse* esse = nullptr;
    uint8_t PrevLocal = 0;
    uint8_t CurrentLocal = 0;
    uint8_t Prev = 0;
    uint8_t Current = 0;
    int64_t PrevTime = 0;
    int64_t CurrentTime = 0;
    uint8_t DiffLocal = 0;
    uint8_t Diff = 0;
    uint8_t MinDiff = 255;

    void Update(uint8_t localFrame, uint8_t senderFrame, int64_t time)
    {
        PrevLocal = std::exchange(CurrentLocal, localFrame);
        Prev = std::exchange(Current, senderFrame);
        PrevTime = std::exchange(CurrentTime, time);
        DiffLocal = Steps(PrevLocal, CurrentLocal);
        Diff = Steps(Prev, Current);
        MinDiff = std::min(MinDiff, Diff);
    }

private:
    // The numbers wrap from 254 to 0.
    static uint8_t Steps(uint8_t from, uint8_t to) { return WrapByte(to - from - (to < from ? 1 : 0)); }
};

}
