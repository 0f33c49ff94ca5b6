#pragma once

#include "engine/base/json/JsonArray.h"
#include "engine/base/values/Value.h"

#include <concepts>
#include <functional>

namespace project::core {

// The caller's side of a request: a callback, or a pair of them in braces. Exactly one of the two runs, once,
// on the main thread. `failed` runs on an error, a time-out, an unfit answer, and when the request is dropped
// unsent or by a cut.
//
//     InfoConnect::ScienceUp(id, life.Guard([this](bool ok) { ... }));
//     InfoConnect::ScienceUp(id, {life.Guard([this](bool ok) { ... }), life.Guard([this] { ... })});
template <class T>
class Reply
{
public:
    Reply() = default;
    template <std::invocable<const T&> Callback>
    Reply(Callback done, std::function<void()> failed = {}) : done(std::move(done)), failed(std::move(failed))
    {
    }

    void Done(const T& answer) const
    {
        if (done)
            done(answer);
    }
    void Fail() const
    {
        if (failed)
            failed();
    }

    // A reply that takes a From, converts it and passes it on to this one.
    template <class From, class Convert>
    Reply<From> After(Convert convert) const
    {
        return {[*this, convert](const From& answer) { Done(convert(answer)); }, failed};
    }

private:
    std::function<void(const T&)> done;
    std::function<void()> failed;
};

// The handler of a pushed event.
template <class T>
using Push = std::function<void(const T&)>;

}
