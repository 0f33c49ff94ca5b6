/*
 * Sends real requests to a local peer and checks what the peer heard, what came back and how
 * failures are told. The peer is started once for the suite, serves files from a test folder and
 * answers on one port for http and another for https. Requests are coroutines that go on in the
 * main thread's posted work, so the blocking helper runs that work while it waits. Failures are
 * expected as text in the reply's error. Folder, peer and environment variables are shared by the
 * tests, so a test that changes a variable puts it back.
 */
#include "engine/net/http/Http.h"

#include "engine/base/codecs/Base64.h"
#include "engine/base/files/Files.h"
#include "engine/net/Socket.h"
#include "engine/run/MainThread.h"
#include "tests/support/Peer.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>

#include <chrono>
#include <cstdlib>
#include <thread>

namespace {

using testing::HasSubstr;

class HttpTests : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        // Written first, as the peer is given this folder to serve.
        ASSERT_TRUE(Files::Write(folder + "/files/land.txt", "hills"));
        peer = std::make_unique<Peer>("http-peer", std::vector<std::string>{"--files", folder + "/files",
                                                                            "--certificate", certificate});
        // Lets https requests accept the peer's certificate. Without it they fail, as
        // ChecksCertificates shows.
        setenv("SSL_CERT_FILE", certificate.c_str(), 1);
    }
    static void TearDownTestSuite() { peer.reset(); }

    static std::string Address(const std::string& path, const std::string& scheme = "http")
    {
        // Each scheme has its own port, so the scheme picks the port as well as the prefix.
        return scheme + "://localhost:" + std::to_string(peer->Port(scheme)) + path;
    }
    // Dereferences what Send's task yields, so that the caller holds a reply of its own.
    static Task<HttpReply> Ask(HttpRequest request) { co_return *co_await Http::Send(std::move(request)); }
    static HttpReply Get(HttpRequest request)
    {
        const Task<HttpReply> reply = Ask(std::move(request));
        // An awaiting coroutine goes on only in RunPosted. Sleeping alone would wait forever, as
        // the test itself is the main thread.
        for (; !reply.IsDone(); MainThread::RunPosted())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return reply.Result();
    }

    // Initialised in the order they stand: folder needs files, and certificate needs folder.
    static inline const TestFolder files;
    static inline const std::string folder = files.Path();
    static inline const std::string certificate = folder + "/http-peer.pem";
    static inline std::unique_ptr<Peer> peer;
};

}

TEST_F(HttpTests, SendsWhatTheCallerSays)
{
    HttpForm form;
    form.Add("name", "a b&c");
    form.Add("map", "7");
    // No method is named: the body makes this a POST, and the request without a body below is a
    // GET. The empty Cookie header is left out instead of being sent empty.
    const HttpReply reply =
        Get({.url = Address("/echo?x=1"),
             .body = form.body,
             .headers = {{"Content-Type", form.contentType}, {"User-Agent", "six"}, {"Cookie", ""}}});
    EXPECT_EQ(reply.error, "");
    EXPECT_EQ(reply.status, 200);
    EXPECT_EQ(reply.header.Find("content-TYPE"), "application/json");
    const Json heard = Json::ParseOrMissing(reply.bytes);
    EXPECT_EQ(heard["method"].ToText(), "POST");
    EXPECT_EQ(heard["url"].ToText(), "/echo?x=1");
    // The & inside the value is escaped to %26, so it cannot be taken for the one that parts the
    // two fields.
    EXPECT_EQ(*Base64::Decode(heard["body"].ToText()), "name=a%20b%26c&map=7");
    EXPECT_EQ(heard["headers"]["User-Agent"][0].ToText(), "six");
    // A list of one entry shows that the caller's type was not joined by a second, default one.
    EXPECT_EQ(heard["headers"]["Content-Type"].Write(), "[\"application/x-www-form-urlencoded\"]");
    EXPECT_FALSE(heard["headers"].Has("Cookie"));

    EXPECT_EQ(Json::ParseOrMissing(Get({.url = Address("/echo")}).bytes)["method"].ToText(), "GET");
}

TEST_F(HttpTests, AsksNoProxyForThisMachine)
{
    // Nothing answers on port 1, so a request that went through this proxy would fail. An empty
    // error therefore proves a direct connection.
    setenv("http_proxy", "http://127.0.0.1:1", 1);
    for (const std::string host : {"localhost", "127.0.0.1"})
        EXPECT_EQ(Get({.url = Format("http://{0}:{1}/echo", host, peer->Port("http"))}).error, "");
    unsetenv("http_proxy");
}

TEST_F(HttpTests, GivesEachHeaderLine)
{
    const HttpReply reply = Get({.url = Address("/cookies?a=1&b=2"), .headers = {{"Cookie", "c=3; d=4"}}});
    EXPECT_EQ(reply.bytes, "c=3; d=4");
    // Two headers of the same name must stay two lines, as joining them would mix up the cookies.
    // Other lines may be there too, hence the superset.
    EXPECT_THAT(reply.header.lines,
                testing::IsSupersetOf({"Set-Cookie: a=1; Path=/", "Set-Cookie: b=2; Path=/"}));
}

TEST_F(HttpTests, FollowsRedirectsButNeverOutOfSafety)
{
    // Going from http to https is allowed.
    const HttpReply reply = Get({.url = Address("/redirect?to=" + Address("/echo", "https"))});
    EXPECT_EQ(reply.error, "");
    EXPECT_EQ(reply.url, Address("/echo", "https"));

    const std::string back = Address("/redirect?to=" + Address("/echo"), "https");
    EXPECT_THAT(Get({.url = back}).error, HasSubstr("Protocol \"http\""));
    // Starts on http, goes to https and is sent back to http from there, so the rule must hold on
    // the second hop too.
    EXPECT_THAT(Get({.url = Address("/redirect?to=" + back)}).error, HasSubstr("Protocol \"http\""));
}

TEST_F(HttpTests, KeepsHeadersFromOtherServers)
{
    // The peer echoes the headers it got, so the text of the reply shows whether the token reached
    // the target of the redirect.
    const auto heard = [](const std::string& target) {
        return Get({.url = Address("/redirect?to=" + target),
                    .headers = {{"token", "secret"}, {"User-Agent", "me"}}})
            .bytes;
    };
    EXPECT_THAT(heard("/echo"), HasSubstr("secret"));
    EXPECT_THAT(heard(Address("/echo")), HasSubstr("secret"));
    // The host is the same, but scheme and port differ, and that already counts as another server.
    // The plain User-Agent still goes along, the token does not.
    const std::string elsewhere = heard(Address("/echo", "https"));
    EXPECT_THAT(elsewhere, HasSubstr("me"));
    EXPECT_THAT(elsewhere, Not(HasSubstr("secret")));
}

TEST_F(HttpTests, AlwaysAnswers)
{
    // Each request is paired with a part of the error it must end in. The header with a line break
    // has to be refused before sending, or "c: d" would go out as a header of its own. The
    // redirect to a file must fail like the direct file address, or a server could make the client
    // read local files.
    const std::pair<HttpRequest, std::string> cases[] = {
        {{.url = Address("/status/404")}, "HTTP/1.1 404 Not Found"},
        {{.url = Address("/cut")}, "500 bytes"},
        {{.url = Address("/endless"), .mostBytes = 1'000'000}, "the reply is longer than 1000000 bytes"},
        {{.url = Address("/slow?first=60000"), .secondsOfSilence = 0.01}, "the server is silent"},
        {{.url = Address("/endless?pause=10"), .secondsOfSilence = 0.1}, "the server is silent"},
        {{.url = Address("/echo"), .headers = {{"a", "b\r\nc: d"}}}, "the header a holds a line break"},
        {{.url = "http://localhost:1/"}, "connect to localhost port 1 "},
        {{.url = "ftp://localhost/"}, "Protocol \"ftp\""},
        {{.url = "file://" + certificate}, "Protocol \"file\""},
        {{.url = Address("/redirect?to=file://" + certificate)}, "Protocol \"file\""},
        {{.url = ""}, "URL"},
    };
    for (const auto& [request, error] : cases)
        EXPECT_THAT(Get(request).error, HasSubstr(error)) << request.url;
    // An error status does not cost the caller the body.
    EXPECT_EQ(Get({.url = Address("/status/404")}).bytes, "status 404");
}

TEST_F(HttpTests, ChecksCertificates)
{
    // Takes effect at the next request, so the setting is not kept from an earlier one.
    unsetenv("SSL_CERT_FILE");
    EXPECT_THAT(Get({.url = Address("/echo", "https")}).error, HasSubstr("certificate"));
    setenv("SSL_CERT_FILE", certificate.c_str(), 1);
    EXPECT_EQ(Get({.url = Address("/echo", "https")}).error, "");
}

TEST_F(HttpTests, PutsAFileInPlaceOnlyWhenItIsWhole)
{
    const std::string kept = folder + "/kept/land.txt";
    // Shared with the request, which writes it while the test may read it.
    const auto progress = std::make_shared<std::atomic<float>>(0.0f);
    EXPECT_EQ(Get({.url = Address("/land.txt"), .file = kept, .progress = progress}).error, "");
    EXPECT_EQ(*progress, 1);
    // Both downloads aim at the file already in place, which must keep its old contents.
    for (const char* path : {"/cut", "/status/500"})
        EXPECT_NE(Get({.url = Address(path), .file = kept}).error, "");
    EXPECT_EQ(*Files::Read(kept), "hills");
    // Nothing half written is left beside the whole file.
    EXPECT_EQ(Files::List(folder + "/kept"), std::vector<std::string>{"land.txt"});
}

TEST_F(HttpTests, UnpacksWhatItNeverAskedToBePacked)
{
    const std::string text(10'000, 'x'), kept = folder + "/kept/long.txt";
    ASSERT_TRUE(Files::Write(folder + "/files/long.txt", text));
    ASSERT_TRUE(Files::Write(folder + "/files/long.txt.packed", ""));
    EXPECT_EQ(Get({.url = Address("/long.txt")}).bytes, text);
    EXPECT_EQ(Get({.url = Address("/long.txt"), .file = kept}).error, "");
    EXPECT_EQ(*Files::Read(kept), text);
    // The limit counts unpacked bytes: 10000 equal letters pack into far fewer than 9999, yet the
    // reply is refused.
    EXPECT_EQ(Get({.url = Address("/long.txt"), .mostBytes = 9'999}).error,
              "gzip data unpacks to more than is allowed");
    // The request asks for plain bytes, so packed ones come against its wish and must be unpacked
    // all the same.
    const Json heard = Json::ParseOrMissing(Get({.url = Address("/echo")}).bytes);
    EXPECT_EQ(heard["headers"]["Accept-Encoding"].Write(), R"(["identity"])");
}

TEST_F(HttpTests, WhatIsUnderWayDoesNotHoldUpTheEnd)
{
    // This style starts the test program anew for the child, instead of forking a process that
    // already has threads.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto end = [] {
        // Held in a variable so that the request is still under way at the exit. The exit must
        // neither hang nor crash on it or on the opening socket.
        const auto reply = Http::Send({.url = Address("/slow?first=600000")});
        Socket socket = Socket::Tcp({"localhost", peer->Port("http")});
        socket.Open({});
        std::exit(0);
    };
    EXPECT_EXIT(end(), testing::ExitedWithCode(0), "");
}
