#pragma once

#include "engine/base/json/Json.h"
#include "engine/net/http/CookieJar.h"
#include "engine/net/http/Http.h"

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// Plain HTTP beside the connections to the game's servers. Replies are awaited; the cookies of each
// successful one go with every later request to its host. Main thread.
namespace Qel::HttpTools {

// Of a reply; a longer one has failed. All design tables together take far less.
inline constexpr int64_t mostBytes = 16 << 20;

using Reply = std::shared_ptr<const HttpReply>;
using Headers = std::vector<std::pair<std::string, std::string>>;

// The fields of the data are the query.
Task<Reply> Get(std::string url, HttpForm data, Headers headers = {});
Task<Reply> Post(std::string url, HttpForm form, Headers headers = {});
Task<Reply> Post(std::string url, std::string body, Headers headers = {});
// All of them end here. No data asks with GET.
Task<Reply> IESend(std::string url, std::optional<std::string> data, Headers headers);

// What replies of the form {"status", "result", "message"} hold. A failed request gives its error as message.
struct Wrapped
{
    bool success = false;
    Json result = {}; // an object, or missing
    std::string message = {};
};
Task<Wrapped> WrapGet(std::string url, HttpForm data);
Task<Wrapped> WrapPost(std::string url, HttpForm form);

CookieJar& Cookies();

}
