/*
 * Makes a reliable, ordered flow of bytes out of datagrams that may be lost, doubled or reordered.
 * Send cuts a message into numbered segments and Input reads the peer's; both end in Update, which
 * sends receipts, new segments and those due again, packed by Put and Flush. The first underWay
 * segments of the queue, numbered from firstNumber, are those sent and not yet forgotten;
 * nextNumber is the one expected from the peer. The owner must call Update after the wait that
 * NextUpdate gives, or lost segments are not sent again.
 */
#include "engine/net/Kcp.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace {

enum Command : uint8_t
{
    Push = 81,
    Acknowledge = 82,
    AskWindow = 83,
    TellWindow = 84
};

constexpr size_t headBytes = 24;
constexpr size_t datagramBytes = headBytes + Kcp::segmentBytes;
constexpr uint32_t interval = 10;
constexpr uint32_t shortestTimeout = 30;
constexpr uint32_t longestTimeout = 60000;
constexpr uint32_t overtakenToResend = 2;
constexpr uint32_t fastResends = 5;
constexpr uint32_t sendsOfDeadLine = 20;
constexpr uint32_t firstProbeWait = 7000;
constexpr uint32_t longestProbeWait = 120000;

bool IsDue(uint32_t time, uint32_t now)
{
    // The signed difference survives the wrap of the clock: from 4294967290 to 5 it is 11, so the
    // time is due. The two must lie less than 2^31 ms apart.
    return static_cast<int32_t>(now - time) >= 0;
}

// Lowest byte first on any machine: 0x0102 goes out as 02 01.
template <class T>
void Append(std::string& out, T value)
{
    for (size_t i = 0; i < sizeof(T); ++i)
        out += static_cast<char>(value >> (8 * i));
}

// Does not check the length; the caller makes sure that enough bytes are left.
template <class T>
T Take(std::string_view& bytes)
{
    T value = 0;
    for (size_t i = 0; i < sizeof(T); ++i)
        value |= static_cast<T>(uint32_t{static_cast<uint8_t>(bytes[i])} << (8 * i));
    bytes.remove_prefix(sizeof(T));
    return value;
}

}

Kcp::Kcp(uint32_t conversation, Bytes output, Bytes received)
    : conversation(conversation), output(std::move(output)), received(std::move(received))
{
}

bool Kcp::Send(std::string_view message, uint32_t now)
{
    if (message.empty() || message.size() > longestMessage)
        throw std::logic_error("a KCP message holds 1 byte up to its longest length");
    // Tested before the cutting, so a message is queued whole or not at all and may carry the
    // queue past the window.
    if (segments.size() >= window)
        return false;
    // Rounded up: one byte more than segmentBytes makes two segments, with 1 and 0 followers.
    for (size_t left = (message.size() + segmentBytes - 1) / segmentBytes; left > 0; --left)
    {
        Segment& segment = segments.emplace_back();
        segment.bytes = message.substr(0, segmentBytes);
        segment.followers = static_cast<uint8_t>(left - 1);
        message.remove_prefix(segment.bytes.size());
    }
    Update(now);
    return true;
}

bool Kcp::Input(std::string_view datagram, uint32_t now)
{
    std::optional<Receipt> latest;
    while (!datagram.empty() && TakeSegment(datagram, now, latest))
    {
    }
    // Once for the whole datagram, so several receipts in it count as one overtaking.
    if (latest)
        CountOvertaken(*latest);
    Update(now);
    return datagram.empty();
}

bool Kcp::TakeSegment(std::string_view& datagram, uint32_t now, std::optional<Receipt>& latest)
{
    if (datagram.size() < headBytes)
        return false;
    std::string_view rest = datagram;
    const auto itsConversation = Take<uint32_t>(rest);
    const auto command = Take<uint8_t>(rest);
    Take<uint8_t>(rest); // segments that follow in its message
    const auto itsWindow = Take<uint16_t>(rest);
    const auto time = Take<uint32_t>(rest);
    const Receipt label{Take<uint32_t>(rest), time};
    const auto allBefore = Take<uint32_t>(rest);
    const auto length = Take<uint32_t>(rest);
    if (itsConversation != conversation || command < Push || command > TellWindow || length > rest.size())
        return false;

    peerWindow = itsWindow;
    // Unsigned, so a number older than firstNumber gives a huge difference and is passed over.
    if (allBefore - firstNumber <= underWay)
        Forget(allBefore - firstNumber);
    if (command == Push)
        TakeBytes(label, rest.substr(0, length));
    else if (command == Acknowledge)
    {
        // Also for a segment that the datagram's head has acknowledged already, as nearly all are.
        Measure(time, now);
        TakeReceipt(label.number);
        if (!latest || static_cast<int32_t>(label.number - latest->number) > 0)
            latest = label;
    }
    else if (command == AskWindow)
        isAskedForWindow = true;
    datagram = rest.substr(length);
    return true;
}

void Kcp::TakeBytes(Receipt label, std::string_view bytes)
{
    const uint32_t number = label.number;
    // Too far ahead for a place in the early ones. It gets no receipt, so the peer has to send it
    // again.
    if (static_cast<int32_t>(number - nextNumber) >= static_cast<int32_t>(window))
        return;
    // What came before is acknowledged again: the first receipt may have been lost.
    receipts.push_back(label);
    if (static_cast<int32_t>(number - nextNumber) < 0)
        return;
    if (number != nextNumber)
    {
        auto& place = early[number % window];
        if (!place)
            place = bytes;
        return;
    }
    // Counted before it is handed on, so that a Send from within the callback acknowledges it.
    // With 5 expected and 6 and 7 kept, the arrival of 5 hands on all three in order.
    ++nextNumber;
    received(bytes);
    while (auto next = std::exchange(early[nextNumber % window], std::nullopt))
    {
        ++nextNumber;
        received(*next);
    }
}

void Kcp::TakeReceipt(uint32_t number)
{
    const size_t index = number - firstNumber;
    if (index >= underWay)
        return;
    segments[index].hasArrived = true;
    // Only an unbroken run at the front can go, because a segment's number follows from its place
    // in the queue.
    size_t arrived = 0;
    while (arrived < underWay && segments[arrived].hasArrived)
        ++arrived;
    Forget(arrived);
}

void Kcp::Measure(uint32_t sentTime, uint32_t now)
{
    if (!IsDue(sentTime, now))
        return;
    const uint32_t measured = std::min(now - sentTime, longestTimeout);
    // A first measurement of 100 gives a spread of 50 and a timeout of 300. If 60 follows, the
    // spread is (150 + 40) / 4 = 47, the round trip 95 and the timeout 95 + 188 = 283.
    if (roundTrip == 0)
    {
        roundTrip = measured;
        roundTripSpread = measured / 2;
    }
    else
    {
        const uint32_t difference = measured > roundTrip ? measured - roundTrip : roundTrip - measured;
        roundTripSpread = (3 * roundTripSpread + difference) / 4;
        roundTrip = std::max(1u, (7 * roundTrip + measured) / 8);
    }
    timeout =
        std::clamp(roundTrip + std::max(interval, 4 * roundTripSpread), shortestTimeout, longestTimeout);
}

void Kcp::Forget(size_t count)
{
    segments.erase(segments.begin(), segments.begin() + static_cast<ptrdiff_t>(count));
    underWay -= count;
    firstNumber += static_cast<uint32_t>(count);
}

void Kcp::CountOvertaken(Receipt latest)
{
    // With firstNumber 10 and a receipt for 13, segments 10 to 12 were overtaken. Zero or less
    // when those before it are all forgotten.
    const auto behind = static_cast<int32_t>(latest.number - firstNumber);
    for (size_t i = 0; i < underWay && static_cast<int32_t>(i) < behind; ++i)
        // One resent since then was not overtaken by this.
        if (IsDue(segments[i].sentTime, latest.time))
            ++segments[i].overtaken;
}

void Kcp::Update(uint32_t now)
{
    for (const Receipt receipt : receipts)
        Put(Acknowledge, 0, receipt);
    receipts.clear();
    if (std::exchange(isAskedForWindow, false))
        Put(TellWindow, 0, {});

    // A peer without room is asked now and then: the message that tells of new room may be lost.
    if (peerWindow > 0)
        probeWait = 0;
    else if (probeWait == 0 || IsDue(probeTime, now))
    {
        // The first round only starts the wait, which then grows by half: 7000, 10500, 15750 and
        // so on up to 120000.
        if (probeWait > 0)
            Put(AskWindow, 0, {});
        probeWait = std::clamp(probeWait + probeWait / 2, firstProbeWait, longestProbeWait);
        probeTime = now + probeWait;
    }

    const size_t allowed = std::min({segments.size(), window, peerWindow});
    // Does not shrink with the peer's window: what was sent already must still be resent until
    // acknowledged.
    underWay = std::max(underWay, allowed);
    for (size_t i = 0; i < underWay; ++i)
        if (!segments[i].hasArrived)
            SendSegment(segments[i], firstNumber + static_cast<uint32_t>(i), now);
    Flush();
}

void Kcp::SendSegment(Segment& segment, uint32_t number, uint32_t now)
{
    // A first sending takes the measured timeout; each one that falls due waits half as long
    // again, as 300, 450, 675. Before that, a segment goes again only if overtaken twice and sent
    // at most five times, with its timeout unchanged.
    if (segment.sentCount == 0)
        segment.timeout = timeout;
    else if (IsDue(segment.resendTime, now))
        segment.timeout = std::min(segment.timeout + segment.timeout / 2, longestTimeout);
    else if (segment.overtaken < overtakenToResend || segment.sentCount > fastResends)
        return;
    segment.overtaken = 0;
    segment.sentTime = now;
    segment.resendTime = now + segment.timeout;
    // True from the twenty-first sending on.
    if (++segment.sentCount > sendsOfDeadLine)
        isDead = true;
    Put(Push, segment.followers, {number, now}, segment.bytes);
}

std::optional<uint32_t> Kcp::NextUpdate(uint32_t now) const
{
    std::optional<uint32_t> next;
    const auto consider = [&](uint32_t time) {
        // Beats of one interval: segments that fall due together share datagrams.
        const uint32_t wait = IsDue(time, now) ? interval : std::max(interval, time - now);
        next = next ? std::min(*next, wait) : wait;
    };
    if (probeWait > 0)
        consider(probeTime);
    // Segments behind these wait for room, not for a time, so they set no beat.
    for (size_t i = 0; i < underWay; ++i)
        if (!segments[i].hasArrived)
            consider(segments[i].resendTime);
    return next;
}

void Kcp::Put(uint8_t command, uint8_t followers, Receipt label, std::string_view bytes)
{
    // A full segment with its head just fits into an empty datagram.
    if (datagram.size() + headBytes + bytes.size() > datagramBytes)
        Flush();
    Append(datagram, conversation);
    Append(datagram, command);
    Append(datagram, followers);
    Append(datagram, static_cast<uint16_t>(window));
    Append(datagram, label.time);
    Append(datagram, label.number);
    // Acknowledges all segments before this number, in every head, which makes up for lost
    // receipts.
    Append(datagram, nextNumber);
    Append(datagram, static_cast<uint32_t>(bytes.size()));
    datagram += bytes;
}

void Kcp::Flush()
{
    if (!datagram.empty())
        output(datagram);
    datagram.clear();
}
