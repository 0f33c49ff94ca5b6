#include "framework/shell/services/HttpTools.h"

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/base/text/Uri.h"

namespace Qel::HttpTools {

namespace {

// Only "name=value" counts: such a cookie is kept for the whole host until the program ends.
void KeepCookies(const HttpReply& reply)
{
    const auto from = Uri::Parse(reply.url);
    for (const std::string& line : reply.header.lines)
    {
        const size_t colon = line.find(':');
        if (!from || !Text::EqualIgnoringCase(Text::Trim(line.substr(0, colon)), "Set-Cookie"))
            continue;
        const std::string_view all = Text::Trim(std::string_view(line).substr(colon + 1));
        const std::string_view pair = all.substr(0, all.find(';'));
        const size_t equals = pair.find('=');
        if (equals == 0 || equals >= pair.size() - 1 || pair.find('=', equals + 1) != pair.npos)
            continue;
        Cookies().Set({.name = std::string(pair.substr(0, equals)),
                       .value = std::string(pair.substr(equals + 1)),
                       .domain = from->host});
    }
}

Wrapped Unwrap(const HttpReply& reply)
{
    if (!reply.error.empty())
        return {.message = reply.error};
    const Json envelope = Json::ParseOrMissing(reply.bytes);
    if (envelope["status"].ToInt() != 200)
        return {.message = envelope["message"].ToText()};
    const Json result = envelope["result"];
    return {true, result.IsObject() ? result : Json(), "success"};
}

}

Task<Reply> Get(std::string url, HttpForm data, Headers headers)
{
    return IESend(data.body.empty() ? url : url + "?" + data.body, std::nullopt, std::move(headers));
}

Task<Reply> Post(std::string url, HttpForm form, Headers headers)
{
    headers.emplace_back("Content-Type", std::move(form.contentType));
    return IESend(std::move(url), std::move(form.body), std::move(headers));
}

Task<Reply> Post(std::string url, std::string body, Headers headers)
{
    return IESend(std::move(url), std::move(body), std::move(headers));
}

Task<Reply> IESend(std::string url, std::optional<std::string> data, Headers headers)
{
    if (const auto target = Uri::Parse(url))
        headers.emplace_back("Cookie", Cookies().HeaderFor(*target));
    const Reply reply = co_await Http::Send({.url = std::move(url),
                                             .body = std::move(data),
                                             .headers = std::move(headers),
                                             .mostBytes = mostBytes});
    if (reply->error.empty())
        KeepCookies(*reply);
    else
        // Its text stays out of the log: it may repeat what the request held.
        Log::Error("{0}, with a text of {1} bytes", reply->error, reply->bytes.size());
    co_return reply;
}

Task<Wrapped> WrapGet(std::string url, HttpForm data)
{
    const Reply reply = co_await Get(std::move(url), std::move(data), {{"Content-Type", "application/json"}});
    co_return Unwrap(*reply);
}

Task<Wrapped> WrapPost(std::string url, HttpForm form)
{
    const Reply reply = co_await Post(std::move(url), std::move(form));
    co_return Unwrap(*reply);
}

CookieJar& Cookies()
{
    static CookieJar jar;
    return jar;
}

}
