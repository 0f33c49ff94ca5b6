/*
 * Sends frames over one socket, one at a time, and feeds what arrives to a FrameReader. Write
 * sends at once when nothing is under way and queues otherwise; each finished send calls SendNext,
 * which takes the next frame. The mutex guards the queue and isWriting, while unanswered and
 * waitingBytes are atomic, to be read without it.
 */
#include "framework/client/network/frames/ProtocolConn.h"

#include "framework/core/LogTools.h"

#include <utility>

namespace Qel::Corvane::Network {

// The reader copies its handlers from the member, as the parameter has already been moved from.
ProtocolConn::ProtocolConn(Uri uri, Endpoint instead, Events events)
    : type(ProtocolType::Safe), events(std::move(events)),
      reader(type, this->events.hasLength, this->events.accepted),
      socket(Socket::WebSocket(std::move(uri), std::move(instead)))
{
}

ProtocolConn::ProtocolConn(ProtocolType type, Endpoint server, Events events)
    : type(type), events(std::move(events)), reader(type, this->events.hasLength, this->events.accepted),
      socket(type == ProtocolType::Speed ? Socket::Kcp(std::move(server)) : Socket::Tcp(std::move(server)))
{
}

void ProtocolConn::Connect()
{
    socket.Open({.opened = events.opened,
                 .received =
                     [this](std::string_view bytes) {
                         // Reading costs far less here than writing.
                         if (unanswered != 0)
                             unanswered = 0;
                         const auto read = reader.Read(bytes);
                         if (read)
                             return;
                         socket.Close();
                         events.closed(read.ErrorText());
                     },
                 .closed = events.closed});
}

void ProtocolConn::Expect(int64_t now)
{
    // Only the first open request sets the time: with calls at 100 and 300, Owing(500) is 400.
    if (unanswered++ == 0)
        owingSince = now;
}

void ProtocolConn::Write(std::string frame)
{
    if (!Connected())
        return LogTools::Error("send write queue is empty:{0}", type);
    std::lock_guard lock(mutex);
    if (!isWriting)
        return Send(std::move(frame));
    waitingBytes += sizeof frame + frame.size();
    waiting.push_back(std::move(frame));
}

void ProtocolConn::Send(std::string frame)
{
    isWriting = true;
    // The lock is held here and SendNext takes it again, so the socket must not run the callback
    // within Send.
    socket.Send(std::move(frame), [this] { SendNext(); });
}

void ProtocolConn::SendNext()
{
    std::lock_guard lock(mutex);
    isWriting = false;
    if (waiting.empty())
        return;
    std::string frame = std::move(waiting.front());
    waiting.pop_front();
    waitingBytes -= sizeof frame + frame.size();
    Send(std::move(frame));
}

void ProtocolConn::Finish()
{
    std::lock_guard lock(mutex);
    socket.Close(std::exchange(waiting, {}));
    waitingBytes = 0;
}

}
