#pragma once

#include "engine/base/Log.h"
#include "engine/base/calls/Signal.h"

#include <functional>

// The road by which other threads hand finished work to the main thread.
namespace MainThread {

// Any thread. Jobs run in the order they were posted, each in its own guard.
void Post(std::function<void()> job);
// Any thread. Callers deliver at once on the main thread and post otherwise.
bool IsMainThread();

// The frame's pass of posted work: takes what is there at its start. Coroutines that become ready meanwhile
// go on in the same pass.
void RunPosted();

// Each line of the log, in order, raised on the main thread.
Signal<const Log::Line&>& LogWritten();

}
