#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The published KCP protocol: bytes arrive whole and in order over datagrams that get lost or overtake each
// other. It knows neither sockets nor clocks; times are milliseconds that the owner gives, and may wrap.
//
// Set for a game: it resends early, acknowledges at once and never slows down for others.
class Kcp
{
public:
    using Bytes = std::function<void(std::string_view bytes)>;

    // Datagrams to send leave through `output`. What came in reaches `received` in order, from within Input,
    // in pieces: where one message ended is not kept.
    Kcp(uint32_t conversation, Bytes output, Bytes received);

    static constexpr size_t window = 128; // segments under way, each direction
    static constexpr size_t segmentBytes = 1376;
    // The longest message that a peer with the same window can put together.
    static constexpr size_t longestMessage = (window - 1) * segmentBytes;

    // False when the window is full: nothing was taken, try again after the next Input.
    bool Send(std::string_view message, uint32_t now);
    // False for a datagram that is broken or of another conversation.
    bool Input(std::string_view datagram, uint32_t now);
    // Sends what is due.
    void Update(uint32_t now);
    // Milliseconds until Update has something to do; none when only Send or Input can change that.
    std::optional<uint32_t> NextUpdate(uint32_t now) const;

    // Segments that the peer has not acknowledged yet.
    size_t WaitingCount() const { return segments.size(); }
    // One segment was sent so often without an answer that the line must be dead.
    bool IsDead() const { return isDead; }

private:
    struct Segment
    {
        std::string bytes;
        uint8_t followers = 0; // segments of the same message behind this one
        bool hasArrived = false;
        uint32_t sentCount = 0;
        uint32_t sentTime = 0;
        uint32_t resendTime = 0;
        uint32_t timeout = 0;
        uint32_t overtaken = 0; // datagrams that acknowledged a later segment
    };
    struct Receipt
    {
        uint32_t number;
        uint32_t time;
    };

    // Moves past the first segment of the datagram; false when it is no sound one.
    bool TakeSegment(std::string_view& datagram, uint32_t now, std::optional<Receipt>& latest);
    void TakeBytes(Receipt label, std::string_view bytes);
    void TakeReceipt(uint32_t number);
    void Measure(uint32_t sentTime, uint32_t now);
    void Forget(size_t count);
    void CountOvertaken(Receipt latest);
    void SendSegment(Segment& segment, uint32_t number, uint32_t now);
    void Put(uint8_t command, uint8_t followers, Receipt label, std::string_view bytes = {});
    void Flush();

    const uint32_t conversation;
    const Bytes output;
    const Bytes received;
    std::string datagram;

    std::deque<Segment> segments; // the first `underWay` were sent at least once
    size_t underWay = 0;
    uint32_t firstNumber = 0; // of segments.front()
    size_t peerWindow = window;
    uint32_t probeTime = 0;
    uint32_t probeWait = 0; // 0 while the peer has room
    bool isDead = false;

    std::array<std::optional<std::string>, window> early; // by number, arrived before one that comes first
    uint32_t nextNumber = 0;
    std::vector<Receipt> receipts;
    bool isAskedForWindow = false;

    uint32_t roundTrip = 0;
    uint32_t roundTripSpread = 0;
    uint32_t timeout = 200;
};
