/*
 * Sends requests to the local test server and checks how HttpTools writes queries, keeps cookies
 * and unpacks replies. A wrapped reply is JSON with a status, a result and a message, which
 * WrapGet and WrapPost turn into one value that also describes a failed request.
 */
#include "framework/shell/services/HttpTools.h"

#include "engine/base/text/Uri.h"
#include "tests/framework/shell/Services.h"

#include <gmock/gmock.h>

using namespace Qel;

namespace {

std::string Address(const std::string& path)
{
    return Services::Get().Address(path);
}

HttpForm Fields(std::string_view name, std::string_view value)
{
    HttpForm form;
    form.Add(name, value);
    return form;
}

}

TEST(HttpTools, WritesTheQuery)
{
    // The server answers /echo with JSON about the request, and its "url" shows the query just as
    // it was sent.
    const auto urlOf = [](const HttpTools::Reply& reply) {
        return Json::ParseOrMissing(reply->bytes)["url"].ToText();
    };
    EXPECT_EQ(urlOf(Wait(HttpTools::Get(Address("/echo"), {}))), "/echo");
    // Names are escaped as well as values, and a space becomes "%20", not a plus sign. An empty
    // form adds no question mark.
    EXPECT_EQ(urlOf(Wait(HttpTools::Get(Address("/echo"), Fields("a&b", "c d")))), "/echo?a%26b=c%20d");
}

TEST(HttpTools, KeepsCookiesForTheirHost)
{
    // The first request makes the server set the cookies and the second shows which of them come
    // back. Their order isn't fixed, so both are accepted.
    Wait(HttpTools::Get(Address("/cookies?a=1&b=2&c=x%3Dy"), {}));
    EXPECT_THAT(Wait(HttpTools::Get(Address("/cookies"), {}))->bytes, testing::AnyOf("a=1; b=2", "b=2; a=1"))
        << "one with \"=\" in its value doesn't count";
    EXPECT_EQ(HttpTools::Cookies().HeaderFor(*Uri::Parse("http://127.0.0.1/")), "");
}

TEST(HttpTools, UnwrapsReplies)
{
    // Only status 200 is a success, and without a message it gets "success". A result that isn't
    // an object is left out without making the reply a failure. A failed reply loses its result
    // but keeps its message, and text that isn't JSON gives an empty one.
    const struct
    {
        std::string reply;
        bool success;
        std::string result;
        std::string message;
    } cases[] = {
        {R"({"status": 200, "result": {"a": 1}})", true, R"({"a":1})", "success"},
        {R"({"status": 200, "result": [1]})", true, "null", "success"},
        {R"({"status": 500, "result": {"a": 1}, "message": "no"})", false, "null", "no"},
        {"hills", false, "null", ""},
    };
    for (const auto& [reply, success, result, message] : cases)
    {
        ASSERT_TRUE(Files::Write(Services::Get().data / "reply.json", reply));
        const HttpTools::Wrapped wrapped =
            Wait(HttpTools::WrapPost(Address("/reply.json"), Fields("x", "1")));
        EXPECT_EQ(wrapped.success, success) << reply;
        EXPECT_EQ(wrapped.result.IsNone() ? "null" : wrapped.result.Write(), result) << reply;
        EXPECT_EQ(wrapped.message, message) << reply;
    }
    // Here the request itself fails, so there is no reply to unpack and the status line serves as
    // the message.
    const HttpTools::Wrapped failed = Wait(HttpTools::WrapGet(Address("/status/404"), {}));
    EXPECT_FALSE(failed.success);
    EXPECT_EQ(failed.message, "HTTP/1.1 404 Not Found");
}
