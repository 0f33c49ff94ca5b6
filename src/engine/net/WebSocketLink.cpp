#include "engine/base/Base64.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/net/Alarm.h"
#include "engine/net/Dial.h"
#include "engine/net/HeaderLines.h"
#include "engine/net/NetworkThread.h"
#include "engine/net/SocketLink.h"
#include "engine/net/WebSocketFrames.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/write.hpp>
#include <chrono>
#include <openssl/sha.h>
#include <optional>

namespace asio = boost::asio;
using asio::ip::tcp;
using boost::system::error_code;
using namespace std::chrono_literals;

namespace {

constexpr std::chrono::milliseconds timeToOpen = 5s;
constexpr std::chrono::milliseconds timeToClose = 5s;
constexpr int mostRedirects = 5;
constexpr size_t longestAnswer = 65536;

asio::ssl::context& TrustedCertificates()
{
    static asio::ssl::context context = [] {
        asio::ssl::context made(asio::ssl::context::tls_client);
        made.set_default_verify_paths();
        made.set_verify_mode(asio::ssl::verify_peer);
        return made;
    }();
    return context;
}

// What a server must answer to show that it knows the protocol.
std::string ProofFor(const std::string& key)
{
    const std::string text = key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
    std::string hash(SHA_DIGEST_LENGTH, '\0');
    SHA1(reinterpret_cast<const uint8_t*>(text.data()), text.size(), reinterpret_cast<uint8_t*>(hash.data()));
    return Base64::Encode(hash);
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
        alarm.Set(timeToOpen, [self = Self()] { self->Fail(self->uri.host + " took too long to open"); });
        Connect();
    }
    void Connect()
    {
        const Endpoint place{instead.host.empty() ? uri.host : instead.host,
                             instead.port ? instead.port : uri.port};
        Dial(Self(), socket, place, Then([](WebSocketLink& link) {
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
        error_code isName;
        asio::ip::make_address(uri.host, isName);
        if (isName)
            SSL_set_tlsext_host_name(tls->native_handle(), uri.host.c_str());
        tls->async_handshake(asio::ssl::stream_base::client, Then([](WebSocketLink& link) { link.Greet(); }));
    }
    void Greet()
    {
        error_code ignored;
        socket.set_option(tcp::no_delay(true), ignored);
        std::array<uint8_t, 16> luck;
        Random::SystemBytes(luck);
        key = Base64::Encode({reinterpret_cast<const char*>(luck.data()), luck.size()});
        outgoing = "GET " + uri.path + (uri.query.empty() ? "" : "?" + uri.query) +
                   " HTTP/1.1\r\nHost: " + HostHeader() +
                   "\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Key: " + key +
                   "\r\nSec-WebSocket-Version: 13\r\n\r\n";
        WithStream([this](auto& stream) {
            asio::async_write(stream, asio::buffer(outgoing),
                              Then([](WebSocketLink& link, size_t) { link.ReadAnswer(); }));
        });
    }
    std::string HostHeader() const
    {
        const bool isName = uri.host.find(':') == std::string::npos;
        return (isName ? uri.host : "[" + uri.host + "]") + ":" + std::to_string(uri.port);
    }
    void ReadAnswer()
    {
        answer.clear();
        WithStream([this](auto& stream) {
            asio::async_read_until(stream, asio::dynamic_buffer(answer, longestAnswer), "\r\n\r\n",
                                   Then([](WebSocketLink& link, size_t size) { link.TakeAnswer(size); }));
        });
    }
    void TakeAnswer(size_t size)
    {
        const HeaderLines header{Text::Split(std::string_view(answer).substr(0, size), '\n')};
        const std::string status = answer.substr(0, answer.find('\r'));
        if (status.find(" 3") == 8 && !header.Find("Location").empty())
            return Redirect(header.Find("Location"));
        if (status.find(" 101") != 8 || header.Find("Sec-WebSocket-Accept") != ProofFor(key))
            return Fail(uri.host + " opens no WebSocket: " + status);

        alarm.Stop();
        isGreeted = true;
        Opened();
        // The first frames may have come along with the answer.
        answer.erase(0, size);
        answer.copy(incoming.data(), answer.size());
        TakeFrames(answer.size());
    }
    void Redirect(std::string_view place)
    {
        Result<Uri> next = Uri::Parse((place.starts_with('/') ? uri.scheme + "://" + HostHeader() : "") +
                                      std::string(place));
        if (!next)
            return Fail(next.ErrorText());
        if (next->scheme.starts_with("http"))
            next->scheme.replace(0, 4, "ws");
        if (++redirects > mostRedirects || (next->scheme != "wss" && next->scheme != uri.scheme))
            return Fail(uri.host + " redirects to " + next->text);
        // The given address stands for the first host only.
        if (next->host != uri.host)
            instead = {};
        uri = *std::move(next);
        tls.reset();
        socket = tcp::socket(NetworkThread::Context());
        Connect();
    }

    void Read()
    {
        WithStream([this](auto& stream) {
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
        std::copy(incoming.begin() + *taken, incoming.begin() + filled, incoming.begin());
        filled -= *taken;
        Read();
    }
    void TakeFrame(WebSocketFrames::Kind kind, std::string_view bytes)
    {
        if (kind == WebSocketFrames::Kind::Ping)
            SendControl(WebSocketFrames::Kind::Pong, std::string(bytes));
        else if (kind == WebSocketFrames::Kind::Close)
            Closed("");
        else if (kind != WebSocketFrames::Kind::Pong)
            Received(bytes);
    }

    void Write(std::string bytes) override
    {
        head = WebSocketFrames::Wrap(WebSocketFrames::Kind::Binary, bytes);
        message = std::move(bytes);
        SendNext();
    }
    // One waits at most: a later one makes the one before pointless.
    void SendControl(WebSocketFrames::Kind kind, std::string text)
    {
        control = WebSocketFrames::Wrap(kind, text) + text;
        SendNext();
    }
    void SendNext()
    {
        if (isSending || (control.empty() && head.empty()))
            return;
        isSending = true;
        const bool isMessage = control.empty();
        outgoingHead = std::exchange(isMessage ? head : control, {});
        outgoing = isMessage ? std::move(message) : std::string();
        WithStream([this, isMessage](auto& stream) {
            const std::array buffers{asio::buffer(outgoingHead), asio::buffer(outgoing)};
            asio::async_write(stream, buffers, Then([isMessage](WebSocketLink& link, size_t) {
                                  link.isSending = false;
                                  if (isMessage)
                                      link.Sent();
                                  link.SendNext();
                              }));
        });
    }

    void Fail(const std::string& error)
    {
        Drop();
        Closed(error);
    }
    void End() override
    {
        if (!isGreeted || !socket.is_open())
            return Drop();
        SendControl(WebSocketFrames::Kind::Close, {"\x03\xe8", 2});
        // The server ends the line; reading goes on until then.
        alarm.Set(timeToClose, [self = Self()] { self->Drop(); });
    }
    void Drop()
    {
        alarm.Stop();
        error_code ignored;
        socket.close(ignored);
    }

    Uri uri;
    Endpoint instead;
    int redirects = 0;
    Alarm alarm{NetworkThread::Context()};
    tcp::socket socket{NetworkThread::Context()};
    std::optional<asio::ssl::stream<tcp::socket&>> tls;
    std::string key;
    std::string answer;
    bool isGreeted = false;

    WebSocketFrames frames{[this](auto kind, auto bytes) { TakeFrame(kind, bytes); }};
    std::array<char, longestAnswer> incoming;
    size_t filled = 0;

    std::string head;
    std::string message;
    std::string control;
    std::string outgoingHead;
    std::string outgoing;
    bool isSending = false;
};

}

std::shared_ptr<SocketLink> SocketLink::WebSocket(Uri uri, Endpoint instead)
{
    return std::make_shared<WebSocketLink>(std::move(uri), std::move(instead));
}
