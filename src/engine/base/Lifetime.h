#pragma once

#include "engine/base/Ref.h"

#include <type_traits>
#include <utility>

// The exact signature of a lambda or function object, so that a wrapper can offer the same one.
template <class F>
struct SignatureOf : SignatureOf<decltype(&F::operator())>
{
};
template <class C, class R, class... Args>
struct SignatureOf<R (C::*)(Args...)>
{
    template <template <class, class...> class Wrapper, class F>
    using Apply = Wrapper<F, R, Args...>;
};
template <class C, class R, class... Args>
struct SignatureOf<R (C::*)(Args...) const> : SignatureOf<R (C::*)(Args...)>
{
};

template <class F, class R, class... Args>
class GuardedCall
{
public:
    GuardedCall(Handle owner, F call) : owner(owner), call(std::move(call)) {}

    R operator()(Args... arguments)
    {
        if (owner.IsAlive())
            return call(std::forward<Args>(arguments)...);
        if constexpr (!std::is_void_v<R>)
            return R{};
    }

private:
    Handle owner;
    F call;
};

// Wraps a callback so that it does nothing once the handle is released.
template <class F>
auto GuardedBy(Handle owner, F callback)
{
    using Wrapped = typename SignatureOf<F>::template Apply<GuardedCall, F>;
    return Wrapped(owner, std::move(callback));
}

// A member of each page, component and channel whose callbacks others keep. A guarded callback has the exact
// signature of the given one and does nothing once the owner is gone. Main thread only.
class Lifetime
{
public:
    Lifetime() : handle(Handle::Take()) {}
    ~Lifetime() { End(); }
    Lifetime(const Lifetime&) = delete;
    Lifetime& operator=(const Lifetime&) = delete;

    template <class F>
    auto Guard(F callback) const
    {
        return GuardedBy(handle, std::move(callback));
    }

    // Call it before any member of the owner is destroyed. The scene tree does so for components, after
    // OnDestroy; other owners call it in the first line of their destructor.
    void End() { handle.Release(); }
    // Silences the callbacks guarded so far; later ones work.
    void Renew()
    {
        if (HasEnded())
            return;
        End();
        handle = Handle::Take();
    }
    bool HasEnded() const { return !handle.IsAlive(); }
    Handle GetHandle() const { return handle; }

private:
    Handle handle;
};
