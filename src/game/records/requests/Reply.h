#pragma once

#include "engine/base/json/JsonArray.h"
#include "engine/base/values/Value.h"

#include <concepts>
#include <functional>
#include <string>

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
    using Failed = std::function<void(const std::string& error)>;

    Reply() = default;
    template <std::invocable<const T&> Callback>
    Reply(Callback done, std::function<void()> failed = {}) : done(std::move(done))
    {
        if (failed)
            this->failed = [failed = std::move(failed)](const std::string&) { failed(); };
    }
    // Whoever takes the error deals with it: the player is not told.
    template <std::invocable<const T&> Callback, std::invocable<const std::string&> ErrorCallback>
    Reply(Callback done, ErrorCallback failed, bool takesError = true)
        : done(std::move(done)), failed(std::move(failed)), takesError(takesError)
    {
    }

    void Done(const T& answer) const
    {
        if (done)
            done(answer);
    }
    void Fail(const std::string& error = {}) const
    {
        if (failed)
            failed(error);
    }
    bool TakesError() const { return takesError; }

    // A reply that takes a From, converts it and passes it on to this one.
    template <class From, class Convert>
    Reply<From> After(Convert convert) const
    {
        return {[*this, convert](const From& answer) { Done(convert(answer)); }, failed, takesError};
    }

private:
    std::function<void(const T&)> done;
    Failed failed;
    bool takesError = false;
};

// The handler of a pushed event.
template <class T>
using Push = std::function<void(const T&)>;

}
