#pragma once

#include "engine/base/Result.h"

#include <functional>
#include <string>

namespace boost::asio {
class io_context;
}

// The one thread that all sockets live on; it starts with the first use.
namespace NetworkThread {

boost::asio::io_context& Context();
void Post(std::function<void()> job);
bool IsCurrent();
void FindAddress(const std::string& host, std::function<void(const Result<std::string>&)> found);

}
