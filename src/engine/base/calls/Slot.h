#pragma once

#include "engine/base/Log.h"

#include <functional>
#include <utility>

// One handler, replaced by the next. It runs in its own guard and may set a new one meanwhile.
template <class... Args>
class Slot
{
public:
    using Handler = std::function<void(Args...)>;

    void Set(Handler next) { handler = std::move(next); }
    void Clear() { handler = nullptr; }
    explicit operator bool() const { return handler != nullptr; }

    // Both answer whether there was a handler.
    bool Call(Args... arguments) const { return Run(handler, std::forward<Args>(arguments)...); }
    // The handler is gone before it runs.
    bool CallOnce(Args... arguments)
    {
        return Run(std::exchange(handler, nullptr), std::forward<Args>(arguments)...);
    }

private:
    static bool Run(Handler called, Args... arguments)
    {
        if (!called)
            return false;
        RunGuarded("slot", called, std::forward<Args>(arguments)...);
        return true;
    }

    Handler handler;
};
