#pragma once

#include "engine/net/http/HeaderLines.h"
#include "engine/run/Task.h"

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct HttpRequest
{
    // For a short text that somebody waits for, such as a manifest. A sound server sends it at once.
    static HttpRequest ForText(std::string url)
    {
        return {.url = std::move(url), .mostBytes = 4 << 20, .secondsToConnect = 5, .secondsOfSilence = 5};
    }

    std::string url = {};                 // http or https
    std::optional<std::string> body = {}; // none asks with GET, any other with POST
    // They win over those that would be sent anyway. One without a value is left out of the request.
    std::vector<std::pair<std::string, std::string>> headers = {};

    // Where the reply's bytes go instead of into the reply; there only once all of them came.
    std::string file = {};
    int64_t mostBytes = 256 << 20; // unpacked
    bool unpacks = true;           // what the server has packed for the way, though not asked to
    double secondsToConnect = 10;
    double secondsOfSilence = 30; // a few bytes now and then are silence, too
    // Filled while the reply arrives, 0 to 1 when its length is known.
    std::shared_ptr<std::atomic<float>> progress = {};
    std::shared_ptr<std::atomic<int64_t>> received = {}; // the same in bytes, with or without a length
};

struct HttpReply
{
    std::string error; // "" on success; a status from 400 on is an error
    int status = 0;    // 0 when no server answered, and for files
    std::string bytes;
    std::string url; // the last one, after redirects
    HeaderLines header;
};

// The body of a form, and the content type that its request must name.
struct HttpForm
{
    std::string body;
    std::string contentType = "application/x-www-form-urlencoded";

    void Add(std::string_view name, std::string_view value);
};

namespace Http {

// Any thread. There is always a reply: what goes wrong is told in it.
Task<std::shared_ptr<const HttpReply>> Send(HttpRequest request);

}
