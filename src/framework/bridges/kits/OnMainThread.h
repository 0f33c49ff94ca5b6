#pragma once

#include "engine/base/Lifetime.h"
#include "engine/run/MainThread.h"

namespace Qel {

// A handler for a kit, which may call it on any thread: it runs on the main thread, unless its owner has
// ended.
template <class F>
auto OnMainThread(const Lifetime& owner, F handler)
{
    return [guarded = owner.Guard(std::move(handler))](auto... arguments) {
        MainThread::Post([guarded = guarded, arguments...]() mutable { guarded(arguments...); });
    };
}

}
