#include "framework/shell/services/Manager.h"

#include "engine/base/Log.h"
#include "framework/core/SettingsAsset.h"
#include "framework/shell/services/HttpTools.h"

namespace Qel::Manager {

namespace {

std::string& Domain()
{
    static std::string domain;
    return domain;
}

HttpTools::Headers RequestHeaders()
{
    return {{"Content-Type", "application/json"}, {"token", Settings().authToken}};
}

// Or "http:///map" would go to a server named "map".
Result<void> CheckServer(const std::string& url)
{
    if (!Domain().empty())
        return {};
    Log::Error("url {0} fail", url);
    return Error{"no server is set"};
}

// Replies may hold the tokens of rooms and players, so the log gets their measures only.
Result<Json> ResultOf(const std::string& url, const HttpReply& reply)
{
    if (!reply.error.empty() || reply.bytes.empty())
    {
        Log::Error("url {0} fail", url);
        return Error{reply.error.empty() ? "the answer is empty" : reply.error};
    }
    const Json envelope = Json::ParseOrMissing(reply.bytes);
    const int32_t status = envelope["status"].ToInt();
    const std::string line = Format("url{0}: status {1}, {2} bytes", url, status, reply.bytes.size());
    if (status != 200)
    {
        Log::Error(line);
        return Error{Format("the server answered with status {0}", status)};
    }
    Log::Info(line);
    return envelope["result"];
}

}

const ManagerSettings& Settings()
{
    static const ManagerSettings settings = LoadSettingsAsset<ManagerSettings>();
    return settings;
}

void SetDomain(std::string domain)
{
    Domain() = std::move(domain);
}

std::string Url(std::string_view path)
{
    const bool hasScheme = Domain().find("://") != std::string::npos;
    return (hasScheme ? "" : "http://") + Domain() + std::string(path);
}

Task<Result<Json>> Get(std::string url, Json data)
{
    if (const auto checked = CheckServer(url); !checked)
        co_return Error{checked.ErrorText()};
    HttpForm query;
    for (size_t i = 0; i < data.Count(); i++)
        query.Add(data.NameAt(i), data.At(i).ToText());
    const auto reply = co_await HttpTools::Get(url, std::move(query), RequestHeaders());
    co_return ResultOf(url, *reply);
}

Task<Result<Json>> Post(std::string url, Json data)
{
    if (const auto checked = CheckServer(url); !checked)
        co_return Error{checked.ErrorText()};
    const auto reply = co_await HttpTools::Post(url, data.Write(), RequestHeaders());
    co_return ResultOf(url, *reply);
}

Task<std::optional<std::string>> Download(std::string url)
{
    Log::Info("download data");
    Log::Info(url);
    const auto reply = co_await HttpTools::Get(url, {}, RequestHeaders());
    if (reply->error.empty())
        co_return reply->bytes;
    Log::Error("url {0} fail", url);
    co_return std::nullopt;
}

Task<std::optional<std::string>> GetRoom(std::string userId)
{
    const Json data = Json::Object({{"userId", userId}, {"mapId", Settings().roomMap}});
    const auto room = co_await Post(Url(Settings().roomUrl), data);
    if (!room)
        co_return std::nullopt;
    co_return room->Write();
}

Task<std::optional<Json>> SearchUser(std::string keyword, int32_t number, int32_t page)
{
    const std::string url = Url(Settings().userUrl);
    Log::NotAnError(url);
    const auto users =
        co_await Get(url, Json::Object({{"keyword", keyword}, {"number", number}, {"page", page}}));
    co_return users && users->IsArray() ? std::optional(*users) : std::nullopt;
}

Task<std::optional<int32_t>> GetVersion()
{
    const auto version = co_await Get(Url(Settings().dataVersionUrl));
    if (!version)
        co_return std::nullopt;
    co_return version->ToInt();
}

}
