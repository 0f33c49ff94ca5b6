#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

// The frames of a WebSocket, seen from the client. A general library takes each frame through its own round
// of the network thread, which costs many times what the frame itself does.
class WebSocketFrames
{
public:
    enum class Kind : uint8_t
    {
        Continuation = 0,
        Text = 1,
        Binary = 2,
        Close = 8,
        Ping = 9,
        Pong = 10
    };
    // A whole message, or a control frame between the fragments of one. The bytes are gone after the call.
    using Received = std::function<void(Kind kind, std::string_view bytes)>;

    explicit WebSocketFrames(Received received) : received(std::move(received)) {}

    // Reads on and tells how many bytes it took; the others must be given again, with more behind them.
    Result<size_t> Read(std::string_view bytes);

    // Masks the payload in place, as clients must, and returns the head to send before it.
    static std::string Wrap(Kind kind, std::string& payload);

private:
    enum class Step
    {
        Done,
        NeedsMore,
        Broken
    };
    Step ReadFrame(std::string_view& bytes);
    void Continue(std::string_view& bytes);

    const Received received;
    // The message that arrives in pieces; it grows with them, whatever length a head claims.
    std::string message;
    Kind kind = Kind::Continuation;
    uint64_t missing = 0; // of the current frame
    bool isLast = true;
    const char* fault = "";
};
