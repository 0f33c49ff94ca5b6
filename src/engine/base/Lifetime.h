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
        using Wrapped = typename SignatureOf<F>::template Apply<GuardedCall, F>;
        return Wrapped(handle, std::move(callback));
    }

    // Before any member of the owner dies: components have it called after OnDestroy, others call it in the
    // first line of their destructor.
    void End() { handle.Release(); }
    bool HasEnded() const { return !handle.IsAlive(); }
    Handle GetHandle() const { return handle; }

private:
    Handle handle;
};
