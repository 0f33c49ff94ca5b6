#pragma once

#include "engine/base/codecs/Gzip.h"
#include "engine/base/files/Aside.h"
#include "engine/net/http/Http.h"

#include <chrono>
#include <fstream>

struct Curl;
struct curl_slist;

// One request on its way, on the thread of Http.cpp: the library's handle and what came so far.
class HttpTransfer
{
public:
    using Answer = TaskSource<std::shared_ptr<const HttpReply>>;
    using Handle = void*;

    HttpTransfer(HttpRequest request, Answer answer);
    ~HttpTransfer();
    HttpTransfer(const HttpTransfer&) = delete;
    HttpTransfer& operator=(const HttpTransfer&) = delete;

    Handle GetHandle() const { return handle; }
    // False when it must not be sent; Finish tells why.
    bool IsSound() const { return fault.empty(); }
    bool IsSilent() const;
    // Answers; the text is empty when all went well as far as the library can tell.
    void Finish(const std::string& failure);
    // What the library noted beside its error code.
    const char* Details() const { return details; }

private:
    void SetUp();
    void SetHeaders();
    bool LeadsElsewhere(std::string_view location) const;
    static size_t OnHeader(const char* bytes, size_t one, size_t count, HttpTransfer* self);
    static size_t OnBytes(const char* bytes, size_t one, size_t count, HttpTransfer* self);
    static int OnProgress(HttpTransfer* self, int64_t all, int64_t here, int64_t allToSend, int64_t sent);

    // Counts towards the limit; false ends the transfer.
    bool Take(size_t size);
    bool TakeHeader(std::string_view line);
    bool TakeBytes(std::string_view bytes);
    int Status() const;
    void OpenFile();
    void CloseFile();

    const HttpRequest request;
    const Answer answer;
    HttpReply reply;
    std::string statusLine;
    std::string fault; // found here, not by the library

    const Curl& curl;
    const Handle handle;
    curl_slist* headers = nullptr;
    curl_slist* travellingHeaders = nullptr; // those that other servers may see too
    char details[256] = "";
    // Servers keep their own time, also beside a run with a stepped clock.
    std::chrono::steady_clock::time_point lastByte = std::chrono::steady_clock::now();
    int64_t sent = 0;
    int64_t taken = 0;
    int64_t takenInTime = 0; // of it, when the server last counted as not silent

    std::optional<GzipReader> gzip; // for bytes that come packed
    std::optional<Aside> aside;
    std::ofstream file;
};
