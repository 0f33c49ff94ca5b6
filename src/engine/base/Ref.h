#pragma once

#include <cstdint>
#include <type_traits>

// A slot in the table of living objects, and the generation in which it was taken. Main thread only.
struct Handle
{
    uint32_t slot = 0;
    uint32_t generation = 0;

    // Whoever takes a handle must release it. Releasing it twice is harmless.
    static Handle Take();
    void Release() const;
    bool IsAlive() const;
    friend bool operator==(Handle, Handle) = default;
};

// Base of what a Ref can hold: scene objects, components and assets.
class Referable
{
public:
    Referable() : handle(Handle::Take()) {}
    virtual ~Referable() { handle.Release(); }
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;

    Handle GetHandle() const { return handle; }

protected:
    // Empties every Ref to this object, though its memory may be freed later.
    void Retire() { handle.Release(); }

private:
    Handle handle;
};

// Both throw std::logic_error. Not inline, so that each use of a Ref stays small.
[[noreturn]] void ThrowEmptyRef();
[[noreturn]] void ThrowNotReferable();

// A weak pointer: empty once its target is destroyed, its scene has ended or its bundle was unloaded. Using
// an empty one with -> or * throws. T may be an interface that the target implements, or only be declared;
// the target itself must be Referable.
template <class T>
class Ref
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(U* target) : pointer(target)
    {
        if (!target)
            return;
        if constexpr (std::is_base_of_v<Referable, U>)
            handle = target->GetHandle();
        else if (auto referable = dynamic_cast<const Referable*>(target))
            handle = referable->GetHandle();
        else
            ThrowNotReferable();
    }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : pointer(other.Get()), handle(pointer ? other.GetHandle() : Handle())
    {
    }

    T* Get() const { return handle.IsAlive() ? pointer : nullptr; }
    explicit operator bool() const { return handle.IsAlive(); }
    T* operator->() const
    {
        if (!handle.IsAlive())
            ThrowEmptyRef();
        return pointer;
    }
    T& operator*() const { return *operator->(); }
    Handle GetHandle() const { return handle; }

    // The same target, alive or not.
    friend bool operator==(const Ref& a, const Ref& b) { return a.handle == b.handle; }

private:
    T* pointer = nullptr;
    Handle handle;
};
