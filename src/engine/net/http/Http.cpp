/*
 * Sends HTTP requests on one thread, so that callers only hold a task. Send pushes a transfer into
 * a queue; the thread takes it over, drives it through the library's multi handle and answers it
 * when it is complete, failed or silent. The running transfers belong to that thread until it is
 * joined.
 */
#include "engine/net/http/Http.h"

#include "engine/base/FifoQueue.h"
#include "engine/base/text/Uri.h"
#include "engine/net/http/Curl.h"
#include "engine/net/http/HttpTransfer.h"

#include <map>
#include <thread>

namespace {

// The thread that all requests run on; it starts with the first.
class Worker
{
public:
    ~Worker()
    {
        isEnding = true;
        curl.multi_wakeup(multi);
        thread.join();
        // The thread is joined, so running can be used here; each transfer left in it still gets
        // an answer.
        while (!running.empty())
            End(running.begin()->first, "the program ends");
        curl.multi_cleanup(multi);
    }

    void Start(std::unique_ptr<HttpTransfer> transfer)
    {
        // Pushed before the wake-up: the other way round, the thread could look, find nothing and
        // sleep for up to a minute.
        fresh.Push(std::move(transfer));
        curl.multi_wakeup(multi);
    }

private:
    void Run()
    {
        while (!isEnding)
        {
            TakeFreshOnes();
            int count = 0;
            curl.multi_perform(multi, &count);
            while (const CURLMsg* message = curl.multi_info_read(multi, &count))
                End(message->easy_handle, FailureOf(*message));
            EndSilentOnes();
            // Woken by whatever happens; the beat is for silence.
            curl.multi_poll(multi, nullptr, 0, running.empty() ? 60'000 : 500, nullptr);
        }
        // One may have been pushed since the last round; once it is in running, the destructor
        // answers it.
        TakeFreshOnes();
    }
    void TakeFreshOnes()
    {
        while (auto transfer = fresh.Pop())
        {
            curl.multi_add_handle(multi, (*transfer)->GetHandle());
            running.emplace((*transfer)->GetHandle(), *std::move(transfer));
        }
    }
    std::string FailureOf(const CURLMsg& message) const
    {
        const CURLcode code = message.data.result;
        const char* details = running.at(message.easy_handle)->Details();
        return code == CURLE_OK ? "" : *details ? details : curl.easy_strerror(code);
    }
    void EndSilentOnes()
    {
        // The iterator moves on before End takes the entry out, which would make it invalid.
        for (auto next = running.begin(); next != running.end();)
            if (const auto& [handle, transfer] = *next++; transfer->IsSilent())
                End(handle, "the server is silent");
    }
    void End(CURL* handle, const std::string& failure)
    {
        // The node keeps the transfer alive until its handle has left the multi handle; only then
        // may the transfer's destructor free it.
        const auto node = running.extract(handle);
        node.mapped()->Finish(failure);
        curl.multi_remove_handle(multi, handle);
    }

    const Curl& curl = Curl::Get();
    FifoQueue<std::unique_ptr<HttpTransfer>> fresh;
    std::map<CURL*, std::unique_ptr<HttpTransfer>> running;
    CURLM* const multi = curl.multi_init();
    std::atomic<bool> isEnding = false;
    // Last, so that all it uses exists when it starts.
    std::thread thread{[this] { Run(); }};
};

}

void HttpForm::Add(std::string_view name, std::string_view value)
{
    if (!body.empty())
        body += '&';
    body += Uri::Escape(name) + "=" + Uri::Escape(value);
}

Task<std::shared_ptr<const HttpReply>> Http::Send(HttpRequest request)
{
    static Worker worker;
    const HttpTransfer::Answer answer;
    auto transfer = std::make_unique<HttpTransfer>(std::move(request), answer);
    // An unsound one is not sent but answered right here, with its own fault as the error.
    if (transfer->IsSound())
        worker.Start(std::move(transfer));
    else
        transfer->Finish("");
    return answer.GetTask();
}
