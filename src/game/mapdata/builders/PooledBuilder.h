#pragma once

#include "engine/base/Pool.h"

#include <stdexcept>
#include <string>

namespace Qel::MapData {

class StandardExecutor;

// A builder is a handle: its copies all fill the same pooled state, on one thread at a time. A terminal call
// empties that state, unless Alloc took an extra hold for one more use. The state goes back to the pool with
// the last handle, so nothing leaks and no stale handle can reach another user's builder.
template <class Builder, class State>
class PooledBuilder
{
public:
    // No builder. Every call on it throws std::logic_error.
    PooledBuilder() = default;
    PooledBuilder(std::nullptr_t) {}
    PooledBuilder(const PooledBuilder& other) : holder(other.holder.Share()) {}
    PooledBuilder(PooledBuilder&&) noexcept = default;
    PooledBuilder& operator=(PooledBuilder other) noexcept
    {
        holder = std::move(other.holder);
        return *this;
    }

    explicit operator bool() const { return static_cast<bool>(holder); }

    static Builder Get()
    {
        // Never destroyed: workers may still build while the process ends.
        static auto& pool = *new Pool<Use>;
        Builder builder;
        builder.holder = pool.Take();
        builder.holder->holds = 0;
        builder.holder->state.Clear();
        return builder;
    }

    Builder& Alloc()
    {
        ++Current().holds;
        return Self();
    }

    // What every terminal call ends with.
    static void Release(const Builder& builder)
    {
        Use& use = builder.Current();
        if (use.holds > 0)
            --use.holds;
        else
            use.state.Clear();
    }

    // What has been built so far.
    const State& Built() const { return Current().state; }

protected:
    State& Edit() { return Current().state; }
    Builder& Self() { return static_cast<Builder&>(*this); }

    // Releases the builder and hands on what a terminal call made of it.
    template <class Product>
    Product Finish(Product product)
    {
        Release(Self());
        return product;
    }

private:
    struct Use
    {
        State state;
        int holds = 0;
    };

    Use& Current() const
    {
        if (!holder)
            throw std::logic_error("A builder is required, but none is given");
        return *holder;
    }

    typename Pool<Use>::Holder holder;
};

// Who sends a builder's work, and to which map.
struct BuilderBinding
{
    void Bind(StandardExecutor& sender);
    // Throws std::logic_error when none is bound.
    StandardExecutor& Sender() const;

    StandardExecutor* Executor = nullptr;
    std::string MapNoId;
};

// A builder that belongs to an executor, which must outlive it. Its state derives from BuilderBinding.
template <class Builder, class State>
class BoundBuilder : public PooledBuilder<Builder, State>
{
public:
    using PooledBuilder<Builder, State>::PooledBuilder;
    using PooledBuilder<Builder, State>::Get;
    static Builder Get(StandardExecutor& executor) { return std::move(Get().BindExecutor(executor)); }

    // Also takes the executor's current map.
    Builder& BindExecutor(StandardExecutor& executor)
    {
        this->Edit().Bind(executor);
        return this->Self();
    }
    Builder& BindMapNoId(std::string_view mapNoId)
    {
        this->Edit().MapNoId = mapNoId;
        return this->Self();
    }
    const std::string& MapNoId() const { return this->Built().MapNoId; }
};

}
