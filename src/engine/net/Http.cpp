/*
 * Describes one HTTP request to libcurl and turns its outcome into an HttpReply. The constructor
 * sets the options and points the callbacks back at this object; Finish gathers address, status
 * and error and hands the reply to whoever waits for the answer. The object must stay in place as
 * long as its handle, since libcurl keeps pointers into it.
 */
#include "engine/net/Http.h"

#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/net/Url.h"

#include <chrono>
#include <cstdlib>
#include <curl/curl.h>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <thread>

namespace
{

using Clock = std::chrono::steady_clock; // servers keep their own time, also beside a stepped run

// One request on its way.
class Transfer
{
public:
    Transfer(HttpRequest given, TaskSource<std::shared_ptr<const HttpReply>> answer)
        : request(std::move(given)), answer(std::move(answer))
    {
        if (!request.file.empty())
            OpenFile();
        SetUp();
    }
    ~Transfer()
    {
        // The handle goes first: libcurl uses the header list without copying it.
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    CURL* Handle() const { return handle; }
    bool IsSilent() const
    {
        return Clock::now() - lastByte > std::chrono::duration<double>(request.secondsOfSilence);
    }

    void Finish(std::string error)
    {
        char* url = nullptr;
        curl_easy_getinfo(handle, CURLINFO_EFFECTIVE_URL, &url);
        // The address after redirects. Its text belongs to the handle, so it is copied.
        reply.url = url ? url : request.url;
        reply.status = Status();
        // A fault noted here outranks the error handed in, and the status counts only when both
        // are empty: a 404 that arrived whole has CURLE_OK, thus no error yet, and gets its status
        // line.
        reply.error = !fault.empty() ? fault : std::move(error);
        if (reply.error.empty() && reply.status >= 400)
            reply.error = statusLine;
        if (!request.file.empty())
            CloseFile();
        answer.Finish(std::make_shared<const HttpReply>(std::move(reply)));
    }
    void Finish(CURLcode code)
    {
        Finish(code == CURLE_OK ? "" : *details ? details : curl_easy_strerror(code));
    }

private:
    template <class Value>
    void Set(CURLoption option, Value value)
    {
        curl_easy_setopt(handle, option, value);
    }
    void SetUp()
    {
        Set(CURLOPT_URL, request.url.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https,file");
        // A redirect may not lead to a local file, though the request itself may name one.
        Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, 10L);
        // The option is passed as a variable argument, so its type must be exactly long: 2.5
        // seconds become 2500L.
        Set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(request.secondsToConnect * 1000));
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L);
        // The library reads this common variable only for its own tool.
        if (const char* certificates = std::getenv("SSL_CERT_FILE"))
            Set(CURLOPT_CAINFO, certificates);

        if (request.body)
        {
            Set(CURLOPT_POST, 1L);
            // The body is not copied and must live as long as the transfer. Its size is given
            // because it may hold zero bytes.
            Set(CURLOPT_POSTFIELDS, request.body->data());
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body->size()));
        }
        for (const auto& [name, value] : request.headers)
        {
            const std::string line = name + ": " + value;
            if (line.find_first_of("\r\n") != std::string::npos)
                fault = "the header " + name + " holds a line break";
            headers = curl_slist_append(headers, line.c_str());
        }
        Set(CURLOPT_HTTPHEADER, headers);

        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_ERRORBUFFER, details);
        Set(CURLOPT_HEADERDATA, this);
        Set(CURLOPT_HEADERFUNCTION, &OnHeader);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_WRITEFUNCTION, &OnBytes);
        Set(CURLOPT_XFERINFODATA, this);
        Set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
        // Without this OnProgress is not called.
        Set(CURLOPT_NOPROGRESS, 0L);
    }
};

}
