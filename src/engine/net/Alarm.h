#pragma once

#include <boost/asio/steady_timer.hpp>
#include <chrono>
#include <utility>

// One call after a while, for the sockets' own .cpp files. What rings must keep the alarm's owner alive.
class Alarm
{
public:
    explicit Alarm(boost::asio::io_context& context) : timer(context) {}

    template <class Ring>
    void Set(std::chrono::milliseconds wait, Ring ring)
    {
        timer.expires_after(wait);
        timer.async_wait([this, ring = std::move(ring)](auto error) {
            // A call that was on its way when the alarm was stopped or set anew is too late.
            if (!error && timer.expiry() <= std::chrono::steady_clock::now())
                ring();
        });
    }
    void Stop() { timer.expires_at(std::chrono::steady_clock::time_point::max()); }

private:
    boost::asio::steady_timer timer;
};
