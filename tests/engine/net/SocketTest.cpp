/*
 * Tests the sockets against a Peer on this machine: WebSocket with and without TLS, TCP, KCP and
 * UDP. Line wraps a socket whose callbacks record under a mutex what happened, while the test
 * sleeps on a condition variable until enough came or the line ended. SilentPort plays an address
 * that never answers, and the replaced getaddrinfo lets one name stand for several addresses. The
 * last tests destroy sockets while callbacks are running or about to.
 */
#include "engine/net/Kcp.h"
#include "engine/net/SocketLink.h"

#include "tests/support/Peer.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>

#include <arpa/inet.h>
#include <condition_variable>
#include <cstring>
#include <dlfcn.h>
#include <future>
#include <mutex>
#include <netdb.h>
#include <netinet/in.h>
#include <optional>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

// Here a name may be a list of addresses with commas between, as a real one stands for several.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found)
{
    // This definition hides the library's own, which RTLD_NEXT finds behind it.
    static const auto ask = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    const char* comma = std::strchr(name, ',');
    if (!comma)
        return ask(name, service, hints, found);
    // For "A,B" the first name is looked up alone and the rest by a call of this function itself,
    // whose result is hung behind the first entry. Each name before a comma should thus yield a
    // single entry.
    const int error = ask(std::string(name, comma).c_str(), service, hints, found);
    return error ? error : getaddrinfo(comma + 1, service, hints, &(*found)->ai_next);
}

namespace {

using namespace std::chrono_literals;

// An open socket and what it told so far, for a test that waits for it.
class Line
{
public:
    explicit Line(const Uri& uri, const Endpoint& instead = {}) : socket(Socket::WebSocket(uri, instead))
    {
        Open();
    }
    Line(Socket (*make)(Endpoint), uint16_t port, const char* host = "localhost") : socket(make({host, port}))
    {
        Open();
    }

    // Sends each message once the one before has left.
    void Send(const std::vector<std::string>& all, size_t next = 0)
    {
        // The list is held by reference and must live until the last message has left. Each
        // callback sends the next, so no two are under way at once.
        if (next < all.size())
            EXPECT_TRUE(socket.Send(all[next], [this, &all, next] { Send(all, next + 1); }));
    }
    bool WaitUntilOpen()
    {
        // An end also stops the waiting, so a line that fails to open is told at once and not
        // after the full minute.
        return Wait([this] { return isOpen || end; }) && isOpen;
    }
    // The text that the line ended with.
    std::string WaitForEnd()
    {
        return Wait([this] { return end.has_value(); }) ? *end : "still there";
    }
    // All bytes so far, once there are as many.
    std::string WaitForBytes(size_t count)
    {
        std::string all;
        // The condition may run many times, so the text is built anew each time.
        Wait([&] {
            all.clear();
            for (const std::string& message : messages)
                all += message;
            return all.size() >= count || end;
        });
        return all;
    }
    std::vector<std::string> WaitForMessages(size_t count)
    {
        Wait([&] { return messages.size() >= count || end; });
        return messages;
    }

private:
    void Open()
    {
        socket.Open(
            {.opened = [this] { Note([this] { isOpen = true; }); },
             .received = [this](std::string_view bytes) { Note([&] { messages.emplace_back(bytes); }); },
             .closed = [this](const std::string& error) { Note([&] { end = error; }); }});
    }
    template <class Change>
    void Note(Change change)
    {
        // Changing under the lock keeps a waiter from missing the change between its check and its
        // sleep.
        std::lock_guard lock(mutex);
        change();
        changed.notify_all();
    }
    template <class Condition>
    bool Wait(Condition condition)
    {
        std::unique_lock lock(mutex);
        return changed.wait_for(lock, 60s, condition);
    }

    std::mutex mutex;
    std::condition_variable changed;
    bool isOpen = false;
    std::vector<std::string> messages;
    std::optional<std::string> end;
    Socket socket; // the first to go: its destructor waits for a running callback
};

// A port at which nobody says anything, as behind a dead route: the one place in its queue is taken.
class SilentPort
{
public:
    SilentPort(const char* host, uint16_t port)
    {
        sockaddr_in place = {.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {}, .sin_zero = {}};
        inet_pton(AF_INET, host, &place.sin_addr);
        const auto* address = reinterpret_cast<const sockaddr*>(&place);
        EXPECT_EQ(bind(listener, address, sizeof place) | listen(listener, 0), 0);
        // The kernel completes this connection without an accept, which fills the queue; later
        // attempts then hang instead of being refused.
        EXPECT_EQ(connect(first, address, sizeof place), 0);
    }
    SilentPort(const SilentPort&) = delete;
    SilentPort& operator=(const SilentPort&) = delete;
    ~SilentPort()
    {
        close(first);
        close(listener);
    }

private:
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    const int first = socket(AF_INET, SOCK_STREAM, 0);
};

std::string Bytes(size_t size)
{
    std::string bytes(size, '\0');
    // The second term shifts the pattern, so a misplaced block shows: byte 0 is 0 but byte 256 is
    // 1792 + 1, cut to 1.
    for (size_t i = 0; i < size; ++i)
        bytes[i] = static_cast<char>(i * 7 + i / 251);
    return bytes;
}

class Sockets : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        // Static, so that the folder with the certificate outlasts the peer.
        static const TestFolder folder;
        const std::string certificate = folder / "socket-peer.pem";
        peer = std::make_unique<Peer>("socket-peer", std::vector<std::string>{"--certificate", certificate});
        // Asked for when the first safe connection opens.
        setenv("SSL_CERT_FILE", certificate.c_str(), 1);
    }
    static void TearDownTestSuite() { peer.reset(); }

    static Uri PeerUri(const std::string& path)
    {
        return *Uri::Parse("ws://127.0.0.1:" + std::to_string(peer->Port("websocket")) + path);
    }

    static std::unique_ptr<Peer> peer;
};
std::unique_ptr<Peer> Sockets::peer;

}

TEST_F(Sockets, WebSocketCarriesWholeMessages)
{
    // The sizes lie on both sides of the limits where a frame's length takes another form: up to
    // 125 in seven bits, up to 65535 in two more bytes, beyond that in eight.
    const std::vector<std::string> messages = {"",           "x",          Bytes(125),   Bytes(126),
                                               Bytes(65535), Bytes(65536), Bytes(700000)};
    for (const char* path : {"/echo", "/redirect"})
    {
        Line line(PeerUri(path));
        ASSERT_TRUE(line.WaitUntilOpen()) << line.WaitForEnd();
        line.Send(messages);
        EXPECT_EQ(line.WaitForMessages(messages.size()), messages);
    }
}

TEST_F(Sockets, WebSocketPutsFragmentsTogether)
{
    const std::vector<std::string> messages = {"a message of some length"};
    Line line(PeerUri("/fragments"));
    ASSERT_TRUE(line.WaitUntilOpen());
    line.Send(messages);
    EXPECT_EQ(line.WaitForMessages(1), messages);
}

TEST_F(Sockets, WebSocketTellsHowItEnds)
{
    const std::vector<std::string> messages = {"hello"};
    // An orderly close ends with an empty text; the other ends name the host and the cause.
    const std::pair<std::string, std::string> cases[] = {
        {"/bye", ""},
        {"/cut", "127.0.0.1: End of file"},
        {"/wrong", "127.0.0.1 sent a frame of an unknown kind"},
        {"/huge", "127.0.0.1 sent a message that is too long"},
    };
    for (const auto& [path, end] : cases)
    {
        Line line(PeerUri(path));
        ASSERT_TRUE(line.WaitUntilOpen());
        line.Send(messages);
        EXPECT_EQ(line.WaitForEnd(), end) << path;
    }
    // Here the socket's own time limit must strike before the 60 seconds of Line run out.
    EXPECT_EQ(Line(PeerUri("/never")).WaitForEnd(), "127.0.0.1 took too long to open");
}

TEST_F(Sockets, WebSocketChecksTheNameOfTheUriAtAnyAddress)
{
    // The connection goes to this address, but the certificate is checked against the host of the
    // URI: localhost passes, and another name fails at the very same place.
    const Endpoint place{"127.0.0.1", peer->Port("websocketTls")};
    const std::vector<std::string> messages = {"hello"};
    Line line(*Uri::Parse("wss://localhost/echo"), place);
    ASSERT_TRUE(line.WaitUntilOpen()) << line.WaitForEnd();
    line.Send(messages);
    EXPECT_EQ(line.WaitForMessages(1), messages);

    EXPECT_THAT(Line(*Uri::Parse("wss://elsewhere.example/echo"), place).WaitForEnd(),
                testing::HasSubstr("certificate verify failed"));
    EXPECT_THROW(Socket::WebSocket(*Uri::Parse("http://localhost/")), std::logic_error);
}

TEST_F(Sockets, TcpAndKcpCarryAllBytesInOrder)
{
    const std::vector<std::string> messages = {"x", Bytes(3000), "", Bytes(400000), "end"};
    // Joined for the comparison, since these two carry a stream that need not keep the borders
    // between messages.
    std::string all;
    for (const std::string& message : messages)
        all += message;
    for (const auto& [make, port] :
         {std::pair(&Socket::Tcp, peer->Port("tcp")), {&Socket::Kcp, peer->Port("kcp")}})
    {
        Line line(make, port);
        ASSERT_TRUE(line.WaitUntilOpen()) << line.WaitForEnd();
        line.Send(messages);
        EXPECT_TRUE(line.WaitForBytes(all.size()) == all);
    }
}

TEST_F(Sockets, SilentAddressesOfANameGiveWay)
{
    const uint16_t tcp = peer->Port("tcp"), web = peer->Port("websocket");
    const SilentPort silent[] = {
        {"127.0.0.8", tcp}, {"127.0.0.9", tcp}, {"127.0.0.8", web}, {"127.0.0.9", web}};
    // The live address comes last, so opening must get past two silent ones. Both lines open side
    // by side.
    const char* name = "127.0.0.8,127.0.0.9,127.0.0.1";
    Line lines[] = {{&Socket::Tcp, tcp, name}, Line(PeerUri("/echo"), {name, web})};
    const std::vector<std::string> messages = {"hello"};
    for (Line& line : lines)
    {
        ASSERT_TRUE(line.WaitUntilOpen()) << line.WaitForEnd();
        line.Send(messages);
        EXPECT_EQ(line.WaitForMessages(1), messages);
    }
}

TEST(KcpLink, SendsAgainWhatGotLost)
{
    // For both kinds of addresses that "localhost" may have.
    const int mailbox = socket(AF_INET6, SOCK_DGRAM, 0);
    const int no = 0;
    const timeval patience = {30, 0};
    setsockopt(mailbox, IPPROTO_IPV6, IPV6_V6ONLY, &no, sizeof no);
    setsockopt(mailbox, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    sockaddr_in6 place = {};
    place.sin6_family = AF_INET6;
    socklen_t size = sizeof place;
    // Port 0 lets the system choose a free one, which getsockname then reads back.
    ASSERT_EQ(bind(mailbox, reinterpret_cast<sockaddr*>(&place), size), 0);
    getsockname(mailbox, reinterpret_cast<sockaddr*>(&place), &size);

    Line line(&Socket::Kcp, ntohs(place.sin6_port));
    ASSERT_TRUE(line.WaitUntilOpen()) << line.WaitForEnd();
    const std::vector<std::string> messages = {"hello"};
    line.Send(messages);
    std::array<char, 2000> bytes;
    // The first datagram is thrown away and never answered, so the sender has to repeat it; the
    // second must still carry the text.
    ASSERT_GT(recv(mailbox, bytes.data(), bytes.size(), 0), 0);
    const ssize_t length = recv(mailbox, bytes.data(), bytes.size(), 0);
    ASSERT_GT(length, 4);

    uint32_t conversation = 0;
    // A datagram begins with the four bytes of its conversation number; the receiving Kcp must be
    // made with the same one.
    std::memcpy(&conversation, bytes.data(), sizeof conversation);
    std::string heard;
    Kcp kcp(conversation, [](auto) {}, [&](auto text) { heard += text; });
    EXPECT_TRUE(kcp.Input({bytes.data(), size_t(length)}, 0));
    EXPECT_EQ(heard, "hello");
    close(mailbox);
}

TEST_F(Sockets, UdpCarriesDatagrams)
{
    std::vector<std::string> datagrams;
    std::string heard;
    Kcp kcp(9, [&](auto bytes) { datagrams.emplace_back(bytes); }, [&](auto bytes) { heard += bytes; });
    kcp.Send("hello", 0);
    // A copy, since Input below may add to datagrams while the line still refers to this list.
    const std::vector<std::string> first = datagrams;

    Line line(&Socket::Udp, peer->Port("kcp"), "127.0.0.1");
    ASSERT_TRUE(line.WaitUntilOpen()) << line.WaitForEnd();
    line.Send(first);
    // The peer's first datagrams may hold no text yet, so up to four are fed in until some is
    // heard.
    for (size_t count = 1; heard.empty() && count < 5; ++count)
        EXPECT_TRUE(kcp.Input(line.WaitForMessages(count).at(count - 1), 0));
    EXPECT_EQ(heard, "hello");
}

TEST_F(Sockets, NamesHaveAddresses)
{
    for (const char* host : {"127.0.0.1", "localhost"})
    {
        const auto address = Socket::FindAddress(host);
        while (!address.IsDone())
            std::this_thread::sleep_for(1ms);
        EXPECT_THAT(*address.Result(), testing::AnyOf("127.0.0.1", "::1"));
    }
}

TEST_F(Sockets, ClosedOnesStaySilent)
{
    // Each round waits for one more answer than the last, so the socket is closed at a different
    // moment.
    for (uint32_t round = 0; round < 50; ++round)
    {
        bool isGone = false;
        std::atomic<uint32_t> heard = 0;
        {
            // Declared before the socket and so destroyed after it, as the callbacks still use it.
            std::function<void()> talk;
            Socket socket = Socket::WebSocket(PeerUri("/echo"));
            // Each sent message starts the next, so a callback is likely to be due when the block
            // ends.
            talk = [&] {
                EXPECT_FALSE(isGone);
                socket.Send("x", talk);
            };
            socket.Open({.opened = talk,
                         .received =
                             [&](auto) {
                                 EXPECT_FALSE(isGone);
                                 ++heard;
                                 heard.notify_one();
                             },
                         .closed = [](auto error) { ADD_FAILURE() << error; }});
            while (heard < round)
                heard.wait(heard);
        }
        isGone = true;
    }
}

TEST_F(Sockets, MayGoWithinTheirOwnCallback)
{
    std::optional<Socket> socket;
    std::promise<void> done;
    socket.emplace(SocketLink::WebSocket(PeerUri("/echo"), {}));
    socket->Open({.opened = [&] {
        // The destructor runs inside the callback and must not wait for that same callback to end.
        socket.reset();
        done.set_value();
    }});
    done.get_future().wait();
}
