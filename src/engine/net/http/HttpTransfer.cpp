/*
 * Carries one request through libcurl and gathers the reply. The constructor prepares the handle,
 * then the library calls back with header lines, body bytes and progress while the transfer runs,
 * and Finish turns the outcome into the answer. A problem found on the way is kept in fault, which
 * makes the callbacks refuse further data and becomes the reply's error. A body meant for a file
 * is written aside and moved into place at the end.
 */
#include "engine/net/http/HttpTransfer.h"

#include "engine/base/files/Files.h"
#include "engine/base/text/Text.h"
#include "engine/base/text/Uri.h"
#include "engine/net/http/Curl.h"

#include <cstdlib>

HttpTransfer::HttpTransfer(HttpRequest given, Answer answer)
    : request(std::move(given)), answer(std::move(answer)), curl(Curl::Get()), handle(curl.easy_init())
{
    if (!request.file.empty())
        OpenFile();
    SetUp();
    SetHeaders();
}

HttpTransfer::~HttpTransfer()
{
    // The handle goes first, as it still points to both lists.
    curl.easy_cleanup(handle);
    curl.slist_free_all(headers);
    curl.slist_free_all(travellingHeaders);
}

bool HttpTransfer::IsSilent() const
{
    return std::chrono::steady_clock::now() - lastByte >
           std::chrono::duration<double>(request.secondsOfSilence);
}

void HttpTransfer::SetUp()
{
    const auto set = [this](CURLoption option, auto value) { curl.easy_setopt(handle, option, value); };
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(request.secondsToConnect * 1000));
    set(CURLOPT_NOSIGNAL, 1L);
    // The end of the program does not wait for a name server.
    set(CURLOPT_QUICK_EXIT, 1L);
    // What a server packs on the way has no length, so none is asked to. Some do all the same: see TakeBytes.
    if (request.unpacks)
        set(CURLOPT_ACCEPT_ENCODING, "identity");
    // The library refuses an encoding that it does not know, and some servers name the character set there.
    set(CURLOPT_HTTP_CONTENT_DECODING, 0L);
    // A proxy can't reach the servers of this machine.
    const auto url = Uri::Parse(request.url);
    if (url && (url->host == "localhost" || url->host == "127.0.0.1"))
        set(CURLOPT_PROXY, "");
    // The library leaves this common variable to programs.
    if (const char* certificates = std::getenv("SSL_CERT_FILE"))
        set(CURLOPT_CAINFO, certificates);
    // The library does not copy the body; it stays valid because request lives longer than the
    // handle. An empty body is still a POST, of size 0.
    if (request.body)
    {
        set(CURLOPT_POST, 1L);
        set(CURLOPT_POSTFIELDS, request.body->data());
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body->size()));
    }

    // The library may write this many bytes, while the class has only a plain 256.
    static_assert(sizeof details == CURL_ERROR_SIZE);
    set(CURLOPT_ERRORBUFFER, details);
    set(CURLOPT_HEADERFUNCTION, &OnHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &OnBytes);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
    set(CURLOPT_XFERINFODATA, this);
    set(CURLOPT_NOPROGRESS, 0L);
}

void HttpTransfer::SetHeaders()
{
    for (const auto& [name, value] : request.headers)
    {
        const std::string line = name + ": " + value;
        // A break would begin another header line. The fault makes IsSound false, so Send does not
        // pass the transfer on.
        if (line.find_first_of("\r\n") != std::string::npos)
            fault = "the header " + name + " holds a line break";
        headers = curl.slist_append(headers, line.c_str());
        if (Text::EqualIgnoringCase(name, "Content-Type") || Text::EqualIgnoringCase(name, "User-Agent"))
            travellingHeaders = curl.slist_append(travellingHeaders, line.c_str());
    }
    curl.easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
}

// Whether a redirect goes to another server than the one that answers now.
bool HttpTransfer::LeadsElsewhere(std::string_view location) const
{
    const char* here = nullptr;
    curl.easy_getinfo(handle, CURLINFO_EFFECTIVE_URL, &here);
    const std::unique_ptr<CURLU, decltype(curl.url_cleanup)> url(curl.url(), curl.url_cleanup);
    // Gives scheme, host and port, such as "https a.test 443 ", or "" when the address can't be
    // read. The default port is filled in, so an https address without a port equals one that
    // names 443.
    const auto server = [this, &url](const std::string& next) {
        std::string name;
        bool known = curl.url_set(url.get(), CURLUPART_URL, next.c_str(), 0) == CURLUE_OK;
        for (const CURLUPart part : {CURLUPART_SCHEME, CURLUPART_HOST, CURLUPART_PORT})
        {
            char* text = nullptr;
            known = known && curl.url_get(url.get(), part, &text, CURLU_DEFAULT_PORT) == CURLUE_OK;
            name += (text ? text : "") + std::string(" ");
            curl.free(text);
        }
        return known ? name : std::string();
    };
    // The current address must be set first: a relative location such as "/b" is then resolved
    // against it. What can't be read counts as elsewhere.
    const std::string now = server(here ? here : "");
    return now.empty() || now != server(std::string(location));
}

size_t HttpTransfer::OnHeader(const char* bytes, size_t one, size_t count, HttpTransfer* self)
{
    // Any return value but the size given makes the library end the transfer, so 0 means stop.
    return self->TakeHeader(Text::Trim({bytes, one * count})) ? one * count : 0;
}

size_t HttpTransfer::OnBytes(const char* bytes, size_t one, size_t count, HttpTransfer* self)
{
    return self->TakeBytes({bytes, one * count}) ? one * count : 0;
}

int HttpTransfer::OnProgress(HttpTransfer* self, int64_t all, int64_t here, int64_t, int64_t sent)
{
    // Bytes sent are a sign of life too, so a long upload is not taken for silence.
    if (std::exchange(self->sent, sent) != sent)
        self->lastByte = std::chrono::steady_clock::now();
    if (self->request.progress && all > 0)
        *self->request.progress = static_cast<float>(here) / static_cast<float>(all);
    if (self->request.received)
        *self->request.received = here;
    return 0;
}

bool HttpTransfer::Take(size_t size)
{
    constexpr int64_t fewBytes = 512;
    taken += static_cast<int64_t>(size);
    // Only 512 bytes together renew the time: when 100 come at a time, the sixth piece does it, at
    // 600.
    if (taken - takenInTime >= fewBytes)
    {
        takenInTime = taken;
        lastByte = std::chrono::steady_clock::now();
    }
    if (taken > request.mostBytes)
        fault = "the reply is longer than " + std::to_string(request.mostBytes) + " bytes";
    return fault.empty();
}

bool HttpTransfer::TakeHeader(std::string_view line)
{
    if (line.starts_with("HTTP/"))
    {
        // The next reply in a row of redirects.
        statusLine = line;
        // Find returns the first match, so lines of an earlier reply would hide those of this one.
        reply.header.lines.clear();
        const char* scheme = nullptr;
        curl.easy_getinfo(handle, CURLINFO_SCHEME, &scheme);
        if (scheme && Text::EqualIgnoringCase(scheme, "https"))
            curl.easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    }
    else if (!line.empty())
        reply.header.lines.emplace_back(line);
    // What was said to one server, tokens above all, is not for the next one.
    constexpr std::string_view location = "location:";
    // Nothing sets the full list again, so the other headers stay off for all further redirects.
    if (Text::EqualIgnoringCase(line.substr(0, location.size()), location) &&
        LeadsElsewhere(Text::Trim(line.substr(location.size()))))
        curl.easy_setopt(handle, CURLOPT_HTTPHEADER, travellingHeaders);
    return Take(line.size());
}

bool HttpTransfer::TakeBytes(std::string_view bytes)
{
    // Decided when the body begins, as the header is complete by then; the reader stays for the
    // pieces that follow.
    if (!gzip && request.unpacks && Text::EqualIgnoringCase(reply.header.Find("Content-Encoding"), "gzip"))
        gzip.emplace(static_cast<size_t>(request.mostBytes));
    // Declared outside the block below, because bytes points into it until the end.
    std::string unpacked;
    if (gzip)
    {
        // Take returns false once there is a fault, so nothing of this piece is kept.
        if (const auto read = gzip->Read(bytes, unpacked); !read)
            fault = read.ErrorText();
        bytes = unpacked;
    }
    if (!Take(bytes.size()))
        return false;
    // The page that comes with an error is for the caller to read, not for the file.
    if (request.file.empty() || Status() >= 400)
        reply.bytes += bytes;
    else
        file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    return true;
}

int HttpTransfer::Status() const
{
    long status = 0;
    curl.easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    return static_cast<int>(status);
}

void HttpTransfer::Finish(const std::string& failure)
{
    const char* url = nullptr;
    curl.easy_getinfo(handle, CURLINFO_EFFECTIVE_URL, &url);
    reply.url = url ? url : request.url;
    reply.status = Status();
    // The fault goes first: when a callback stops the transfer, the library only knows that it was
    // stopped.
    reply.error = fault.empty() ? failure : fault;
    // The library hands packed bytes on as they are, so the reader has to tell whether they were
    // whole.
    if (reply.error.empty() && gzip)
        if (const auto whole = gzip->Finish(); !whole)
            reply.error = whole.ErrorText();
    if (reply.error.empty() && reply.status >= 400)
        reply.error = statusLine;
    if (!request.file.empty())
        CloseFile();
    // Last, since CloseFile can still set the error. The reply is moved away here, so Finish may
    // run only once.
    answer.Finish(std::make_shared<const HttpReply>(std::move(reply)));
}

void HttpTransfer::OpenFile()
{
    if (const auto made = Files::MakeFolders(FolderOf(request.file)); !made)
        fault = made.ErrorText();
    // The bytes go to the aside path; CloseFile moves them to the file asked for if there was no
    // error.
    aside.emplace(request.file);
    file.open(aside->Path(), std::ios::binary);
}

void HttpTransfer::CloseFile()
{
    // Closing writes out what is still buffered, so the check below sees a late failure as well as
    // one of opening or writing.
    file.close();
    if (reply.error.empty() && !file)
        reply.error = request.file + " can't be written";
    if (reply.error.empty())
        if (const auto moved = aside->MoveIntoPlace(); !moved)
            reply.error = moved.ErrorText();
    aside.reset();
}
