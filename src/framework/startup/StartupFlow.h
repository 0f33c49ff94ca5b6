#pragma once

#include "engine/base/text/EnumNames.h"

#include <cstdint>
#include <functional>
#include <span>

namespace Qel {

enum class LoadProcess : int32_t
{
    None,
    Process,
    Finish,
    Fail
};
std::span<const EnumName> NamesOf(LoadProcess);

// The four steps between the first scene and a game that is ready: content, project, other platforms and the
// server. They overlap, and tell the current page how far they are. Main thread.
namespace Project {

// Runs what has not begun yet. The action comes once, when all steps are over; at once when they are. While
// one waits, another is dropped.
void Flow(std::function<void()> afterInit);
// Its scene ends.
void ForgetAfterInit();

// All steps are over.
bool FinishInit();

// The outcome of the connect step. After a failure the network is looked at every 1.9 seconds, and a first
// connection tried again, until one is good.
void FinishConnect();
void FailConnect();

}

}
