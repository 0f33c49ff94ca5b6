#include "engine/net/Alarm.h"
#include "engine/net/NetworkThread.h"
#include "engine/net/SocketLink.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/status.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <chrono>
#include <optional>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;
using namespace std::chrono_literals;

namespace {

constexpr std::chrono::milliseconds timeToOpen = 5s;
constexpr int mostRedirects = 5;
constexpr size_t longestMessage = (size_t(1) << 28) + 16;
// A message grows by what arrives, whatever length its head claims.
constexpr size_t pieceBytes = 65536;

asio::ssl::context& Certificates()
{
    static asio::ssl::context& context = *[] {
        auto* made = new asio::ssl::context(asio::ssl::context::tls_client);
        made->set_default_verify_paths();
        made->set_verify_mode(asio::ssl::verify_peer);
        return made;
    }();
    return context;
}

// TCP with or without TLS as one kind of stream, so that all above it is compiled once.
class Wire
{
public:
    using executor_type = tcp::socket::executor_type;

    Wire(asio::io_context& context, bool isSafe) : tls(context, Certificates()), isSafe(isSafe) {}

    executor_type get_executor() { return tls.get_executor(); }
    tcp::socket& Socket() { return tls.next_layer(); }

    template <class Buffers, class Handler>
    void async_read_some(const Buffers& buffers, Handler&& handler)
    {
        if (isSafe)
            tls.async_read_some(buffers, std::forward<Handler>(handler));
        else
            Socket().async_read_some(buffers, std::forward<Handler>(handler));
    }
    template <class Buffers, class Handler>
    void async_write_some(const Buffers& buffers, Handler&& handler)
    {
        if (isSafe)
            tls.async_write_some(buffers, std::forward<Handler>(handler));
        else
            Socket().async_write_some(buffers, std::forward<Handler>(handler));
    }
    template <class Handler>
    friend void async_teardown(beast::role_type role, Wire& wire, Handler&& handler)
    {
        using websocket::async_teardown;
        if (wire.isSafe)
            async_teardown(role, wire.tls, std::forward<Handler>(handler));
        else
            async_teardown(role, wire.Socket(), std::forward<Handler>(handler));
    }
    friend void beast_close_socket(Wire& wire)
    {
        error_code ignored;
        wire.Socket().close(ignored);
    }

    asio::ssl::stream<tcp::socket> tls;
    const bool isSafe;
};

class WebSocketLink final : public SocketLink
{
public:
    WebSocketLink(Url url, Endpoint instead) : url(std::move(url)), instead(std::move(instead)) {}

private:
    auto Self() { return std::static_pointer_cast<WebSocketLink>(shared_from_this()); }

    void Open() override
    {
        alarm.Set(timeToOpen, [self = Self()] { self->Closed(self->url.host + " took too long to open"); });
        Connect();
    }
    void Write(std::string bytes) override
    {
        outgoing = std::move(bytes);
        stream->async_write(asio::buffer(outgoing), [self = Self()](error_code error, size_t) {
            if (error)
                self->Fail(error);
            else
                self->Sent();
        });
    }
    void End() override
    {
        alarm.Stop();
        resolver.cancel();
        if (stream && stream->is_open())
            stream->async_close(websocket::close_code::normal, [self = Self()](error_code) { self->Drop(); });
        else
            Drop();
    }

    void Drop()
    {
        if (stream)
            beast_close_socket(Line());
    }
    // What went wrong with the line itself; a close in good order gives no text.
    void Fail(error_code error)
    {
        Closed(error == websocket::error::closed ? "" : url.host + ": " + error.message());
    }

    // Opening, step by step.
    void Connect()
    {
        stream.emplace(NetworkThread::Context(), url.scheme == "wss");
        const std::string& host = instead.host.empty() ? url.host : instead.host;
        const uint16_t port = instead.port ? instead.port : url.port;
        resolver.async_resolve(host, std::to_string(port), [self = Self()](error_code error, auto addresses) {
            if (error)
                return self->Fail(error);
            asio::async_connect(self->Line().Socket(), addresses, [self](error_code error, const auto&) {
                if (error)
                    self->Fail(error);
                else if (self->Line().isSafe)
                    self->Secure();
                else
                    self->Greet();
            });
        });
    }
    void Secure()
    {
        auto& tls = Line().tls;
        tls.set_verify_callback(asio::ssl::host_name_verification(url.host));
        SSL_set_tlsext_host_name(tls.native_handle(), url.host.c_str());
        tls.async_handshake(asio::ssl::stream_base::client, [self = Self()](error_code error) {
            if (error)
                self->Fail(error);
            else
                self->Greet();
        });
    }
    void Greet()
    {
        error_code ignored;
        Line().Socket().set_option(tcp::no_delay(true), ignored);
        stream->set_option(
            websocket::stream_base::timeout{timeToOpen, websocket::stream_base::none(), false});
        stream->read_message_max(longestMessage);
        stream->auto_fragment(false);
        stream->binary(true);
        const bool isName = url.host.find(':') == std::string::npos;
        const std::string host = (isName ? url.host : "[" + url.host + "]") + ":" + std::to_string(url.port);
        stream->async_handshake(response, host, url.target, [self = Self()](error_code error) {
            if (error == websocket::error::upgrade_declined)
                self->Redirect();
            else if (error)
                self->Fail(error);
            else
                self->Begin();
        });
    }
    void Redirect()
    {
        const std::string place(response[beast::http::field::location]);
        if (response.result_int() / 100 != 3 || place.empty() || ++redirects > mostRedirects)
            return Closed(url.host + " answers with status " + std::to_string(response.result_int()));
        Result<Url> next = url.Resolve(place);
        if (!next)
            return Closed(next.ErrorText());
        if (next->scheme.starts_with("http"))
            next->scheme.replace(0, 4, "ws");
        if (next->scheme != "wss" && (next->scheme != "ws" || url.scheme == "wss"))
            return Closed(url.host + " redirects to " + next->text);
        // The given address stands for the first host only.
        if (next->host != url.host)
            instead = {};
        url = *std::move(next);
        Connect();
    }
    void Begin()
    {
        alarm.Stop();
        Opened();
        Read();
    }

    void Read()
    {
        stream->async_read_some(incoming, pieceBytes, [self = Self()](error_code error, size_t) {
            if (error)
                return self->Fail(error);
            if (self->stream->is_message_done())
            {
                const auto bytes = self->incoming.cdata();
                self->Received({static_cast<const char*>(bytes.data()), bytes.size()});
                self->incoming.clear();
            }
            self->Read();
        });
    }

    Wire& Line() { return stream->next_layer(); }

    Url url;
    Endpoint instead;
    int redirects = 0;
    Alarm alarm{NetworkThread::Context()};
    tcp::resolver resolver{NetworkThread::Context()};
    std::optional<websocket::stream<Wire, false>> stream;
    websocket::response_type response;
    beast::flat_buffer incoming;
    std::string outgoing;
};

}

std::shared_ptr<SocketLink> SocketLink::WebSocket(Url url, Endpoint instead)
{
    return std::make_shared<WebSocketLink>(std::move(url), std::move(instead));
}
