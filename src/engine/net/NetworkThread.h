#pragma once

#include "engine/base/Result.h"
#include "engine/run/Task.h"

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
Task<Result<std::string>> FindAddress(const std::string& host);

}
