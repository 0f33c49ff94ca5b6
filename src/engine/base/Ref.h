#pragma once

#include <cstdint>
#include <type_traits>

// A slot in the table of living things and the generation it was taken in. Asked on the main thread only.
struct Handle
{
    uint32_t slot = 0;
    uint32_t generation = 0;

    // What takes one releases it, once or more often.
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
    // From here on every Ref reads as none, though memory may go later.
    void Retire() { handle.Release(); }

private:
    Handle handle;
};

// A weak hold: reads as none once its target is destroyed, its scene ended or its bundle was unloaded.
// T may also be an interface that the target implements, or only be declared.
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
    }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : pointer(other.Get()), handle(pointer ? other.GetHandle() : Handle())
    {
    }

    T* Get() const { return handle.IsAlive() ? pointer : nullptr; }
    explicit operator bool() const { return handle.IsAlive(); }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    Handle GetHandle() const { return handle; }

    // The same target, alive or not.
    friend bool operator==(const Ref& a, const Ref& b) { return a.handle == b.handle; }

private:
    T* pointer = nullptr;
    Handle handle;
};
