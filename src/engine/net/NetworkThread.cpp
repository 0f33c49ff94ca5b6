#include "engine/net/NetworkThread.h"

#include "engine/base/Log.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/udp.hpp>
#include <boost/asio/post.hpp>
#include <openssl/crypto.h>
#include <thread>

namespace asio = boost::asio;

namespace {

thread_local bool isNetworkThread = false;

struct Runner
{
    // What it sets up on a thread that ends before the program would never be freed.
    const int safety = OPENSSL_init_crypto(OPENSSL_INIT_LOAD_CONFIG, nullptr);
    // Never destroyed: that would wait for a name server that does not answer, and so hold up the program's
    // end.
    asio::io_context& context = *new asio::io_context(1);
    std::thread thread{[this] {
        isNetworkThread = true;
        const auto work = asio::make_work_guard(context);
        while (!RunGuarded("network", [this] { context.run(); }))
        {
        }
    }};

    ~Runner()
    {
        context.stop();
        thread.join();
    }
};

}

asio::io_context& NetworkThread::Context()
{
    static Runner runner;
    return runner.context;
}

void NetworkThread::Post(std::function<void()> job)
{
    asio::post(Context(), std::move(job));
}

bool NetworkThread::IsCurrent()
{
    return isNetworkThread;
}

Task<Result<std::string>> NetworkThread::FindAddress(const std::string& host)
{
    const TaskSource<Result<std::string>> answer;
    auto resolver = std::make_shared<asio::ip::udp::resolver>(Context());
    resolver->async_resolve(host, "", [resolver, host, answer](auto error, const auto& addresses) {
        if (error)
            answer.Finish(Error{"no address for " + host + ": " + error.message()});
        else
            answer.Finish(addresses.begin()->endpoint().address().to_string());
    });
    return answer.GetTask();
}
