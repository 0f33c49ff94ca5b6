/*
 * Runs the client's side of a WebSocket on the network thread. Open dials, Secure adds TLS for
 * wss, Greet and ReadAnswer exchange the HTTP greeting, and TakeAnswer opens the link or starts
 * over through Redirect. From then on Read and TakeFrames take turns, while SendNext writes one
 * frame at a time. Each step is started by the completion of the one before, whose handler holds a
 * shared pointer, so the link lives while an operation is pending. A failed operation ends in
 * Fail, which drops the line and tells Closed.
 */
#include "engine/net/Alarm.h"
#include "engine/net/Dial.h"
#include "engine/net/NetworkThread.h"
#include "engine/net/SocketLink.h"
#include "engine/net/WebSocketFrames.h"
#include "engine/net/WebSocketGreeting.h"

#include <algorithm>
#include <array>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/write.hpp>
#include <chrono>
#include <iterator>
#include <optional>

namespace asio = boost::asio;
using asio::ip::tcp;
using boost::system::error_code;
using namespace std::chrono_literals;

namespace {

constexpr std::chrono::milliseconds timeToOpen = 5s;
constexpr std::chrono::milliseconds timeToClose = 5s;
constexpr int mostRedirects = 5;
// Also the size of `incoming`, so whatever follows the header in `answer` fits there.
constexpr size_t longestAnswer = 65536;

asio::ssl::context& TrustedCertificates()
{
    static asio::ssl::context context = [] {
        asio::ssl::context made(asio::ssl::context::tls_client);
        made.set_default_verify_paths();
        // A certificate that does not lead to one of the system's trusted ones makes the handshake
        // fail.
        made.set_verify_mode(asio::ssl::verify_peer);
        return made;
    }();
    return context;
}

class WebSocketLink final : public SocketLink
{
public:
    WebSocketLink(Uri uri, Endpoint instead) : uri(std::move(uri)), instead(std::move(instead)) {}

private:
    auto Self() { return std::static_pointer_cast<WebSocketLink>(shared_from_this()); }
    // Runs the step when the operation before it went well.
    template <class Step>
    auto Then(Step step)
    {
        // Closing the socket makes pending operations end here with an error too. After End that
        // is harmless to the owner, whose gate is already shut.
        return [self = Self(), step](error_code error, const auto&... results) {
            if (error)
                self->Fail(self->uri.host + ": " + error.message());
            else
                step(*self, results...);
        };
    }
    // The same code for a line with and without TLS.
    template <class Use>
    void WithStream(Use use)
    {
        if (tls)
            use(*tls);
        else
            use(socket);
    }

    void Open() override
    {
        // Only dialing uses this place. The certificate check and the Host header still go by the
        // URL.
        const Endpoint place{instead.host.empty() ? uri.host : instead.host,
                             instead.port ? instead.port : uri.port};
        // After dialing, nothing stops this alarm before TakeAnswer does, so TLS and greeting
        // count against the limit too.
        const auto limitTime = [self = Self()] {
            self->alarm.Set(timeToOpen, [self] { self->Fail(self->uri.host + " took too long to open"); });
        };
        Dial(Self(), socket, alarm, place, limitTime, Then([](WebSocketLink& link, const auto&) {
                 if (link.uri.scheme == "wss")
                     link.Secure();
                 else
                     link.Greet();
             }));
    }
    void Secure()
    {
        tls.emplace(socket, TrustedCertificates());
        tls->set_verify_callback(asio::ssl::host_name_verification(uri.host));
        // Parsing fails for a name, and that is the question here: the TLS server name extension
        // carries host names, not addresses.
        error_code isName;
        asio::ip::make_address(uri.host, isName);
        if (isName)
            SSL_set_tlsext_host_name(tls->native_handle(), uri.host.c_str());
        tls->async_handshake(asio::ssl::stream_base::client, Then([](WebSocketLink& link) { link.Greet(); }));
    }
    void Greet()
    {
        Tune(socket);
        greeting.emplace(uri);
        // async_write refers to the text without copying it, so it must stay unchanged in a member
        // until the handler runs. No frame is sent before the greeting is done.
        outgoing = greeting->Request();
        WithStream([this](auto& stream) {
            asio::async_write(stream, asio::buffer(outgoing),
                              Then([](WebSocketLink& link, size_t) { link.ReadAnswer(); }));
        });
    }
    void ReadAnswer()
    {
        answer.clear();
        WithStream([this](auto& stream) {
            // This may read past the blank line. `size` ends with the header, and what lies behind
            // it in `answer` belongs to the first frames. A header that does not end within the
            // limit is an error.
            asio::async_read_until(stream, asio::dynamic_buffer(answer, longestAnswer), "\r\n\r\n",
                                   Then([](WebSocketLink& link, size_t size) { link.TakeAnswer(size); }));
        });
    }
    void TakeAnswer(size_t size)
    {
        const auto next = greeting->Read(std::string_view(answer).substr(0, size));
        if (!next)
            return Fail(next.ErrorText());
        if (*next)
            return Redirect(**next);
        alarm.Stop();
        // From here on End says goodbye with a Close frame instead of just dropping the line.
        isGreeted = true;
        Opened();
        // The first frames may have come along with the answer.
        answer.copy(incoming.data(), incoming.size(), size);
        // With nothing left over this adds 0 bytes and simply starts the reading.
        TakeFrames(answer.size() - size);
    }
    void Redirect(const Uri& next)
    {
        // Five redirects are followed; the sixth makes this 6 > 5 and fails.
        if (++redirects > mostRedirects)
            return Fail(uri.host + " redirects without end");
        // The given address stands for the first host only.
        if (next.host != uri.host)
            instead = {};
        uri = next;
        // The TLS stream refers to the socket and holds the state of the old connection, so it
        // goes first.
        tls.reset();
        socket = tcp::socket(NetworkThread::Context());
        Open();
    }

    void Read()
    {
        WithStream([this](auto& stream) {
            // New bytes go behind those kept from the last read. At most 126 are kept, a control
            // frame short of its last byte, so there is room.
            stream.async_read_some(asio::buffer(incoming) + filled,
                                   Then([](WebSocketLink& link, size_t size) { link.TakeFrames(size); }));
        });
    }
    void TakeFrames(size_t size)
    {
        filled += size;
        const Result<size_t> taken = frames.Read({incoming.data(), filled});
        if (!taken)
            return Fail(uri.host + " sent " + taken.ErrorText());
        // A frame cut short moves to the front: of 100 bytes with 97 taken, the last 3 move and
        // `filled` becomes 3.
        std::copy(incoming.begin() + *taken, incoming.begin() + filled, incoming.begin());
        filled -= *taken;
        Read();
    }
    void TakeFrame(WebSocketFrames::Kind kind, std::string_view bytes)
    {
        // A Close goes through Closed to End, unless the owner closed first, and End answers with
        // a Close frame. A Pong needs no answer.
        if (kind == WebSocketFrames::Kind::Ping)
            SendControl(WebSocketFrames::Kind::Pong, std::string(bytes));
        else if (kind == WebSocketFrames::Kind::Close)
            Closed("");
        else if (kind != WebSocketFrames::Kind::Pong)
            Received(bytes);
    }

    void Write(std::string bytes) override
    {
        messages.push_back(std::move(bytes));
        SendNext();
    }
    // One waits at most: a later one makes the one before pointless.
    void SendControl(WebSocketFrames::Kind kind, std::string text)
    {
        // Wrap masks `text` in place and + takes it by reference, so the masked bytes are what
        // gets joined.
        control = WebSocketFrames::Wrap(kind, text) + text;
        SendNext();
    }
    void SendNext()
    {
        // async_write may send in several pieces, and a second one would mix its bytes in. The
        // handler of the running write calls this again.
        if (isSending)
            return;
        // Control frames overtake waiting messages. They are stored with their head, so the body
        // stays empty. The Close frame of isEnding has its turn when both queues are empty, and
        // the exchange keeps it to one.
        const bool isMessage = control.empty();
        if (!isMessage)
        {
            outgoingHead = std::exchange(control, {});
            outgoing.clear();
        }
        else if (!messages.empty())
        {
            outgoing = std::move(messages.front());
            messages.pop_front();
            outgoingHead = WebSocketFrames::Wrap(WebSocketFrames::Kind::Binary, outgoing);
        }
        else
            return std::exchange(isEnding, false) ? SendControl(WebSocketFrames::Kind::Close, {"\x03\xe8", 2})
                                                  : void();
        isSending = true;
        WithStream([this, isMessage](auto& stream) {
            const std::array buffers{asio::buffer(outgoingHead), asio::buffer(outgoing)};
            asio::async_write(stream, buffers, Then([isMessage](WebSocketLink& link, size_t) {
                                  link.isSending = false;
                                  // Telling Sent for a control frame would let the owner send
                                  // again while its message still waits.
                                  if (isMessage)
                                      link.Sent();
                                  link.SendNext();
                              }));
        });
    }

    void Fail(const std::string& error)
    {
        // Must come before Closed, which may call End: that then finds the socket closed and sends
        // no goodbye.
        Drop();
        Closed(error);
    }
    void End(std::deque<std::string> lastWords) override
    {
        // Before the greeting is done no frame may be sent, and after Fail there is no line; the
        // last words are dropped.
        if (!isGreeted || !socket.is_open())
            return Drop();
        std::ranges::move(lastWords, std::back_inserter(messages));
        // The body of the Close frame is 03 E8, that is 3 * 256 + 232 = 1000, the code for a
        // normal end.
        isEnding = true;
        SendNext();
        // The server ends the line; reading goes on until then.
        alarm.Set(timeToClose, [self = Self()] { self->Drop(); });
    }
    void Drop()
    {
        alarm.Stop();
        error_code ignored;
        // Pending reads and writes end with an error, and their handlers then let go of the link.
        socket.close(ignored);
    }

    Uri uri;
    Endpoint instead;
    int redirects = 0;
    Alarm alarm{NetworkThread::Context()};
    tcp::socket socket{NetworkThread::Context()};
    // Refers to `socket`, so it is declared after it and destroyed before it.
    std::optional<asio::ssl::stream<tcp::socket&>> tls;
    std::optional<WebSocketGreeting> greeting;
    std::string answer;
    bool isGreeted = false;

    // A plain `this` is enough for a member; a shared pointer here would keep the link alive for
    // good.
    WebSocketFrames frames{[this](auto kind, auto bytes) { TakeFrame(kind, bytes); }};
    std::array<char, longestAnswer> incoming;
    size_t filled = 0;

    std::deque<std::string> messages; // one at most, before the last words
    // Head and masked body of the control frame that waits; empty when none does.
    std::string control;
    bool isEnding = false;
    std::string outgoingHead;
    std::string outgoing;
    // Covers control frames and last words as well, unlike the flag of the same name in
    // SocketLink, which follows the owner's message.
    bool isSending = false;
};

}

std::shared_ptr<SocketLink> SocketLink::WebSocket(Uri uri, Endpoint instead)
{
    // Self needs a shared pointer that already owns the link.
    return std::make_shared<WebSocketLink>(std::move(uri), std::move(instead));
}
