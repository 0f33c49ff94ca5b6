#pragma once

// A system library that is loaded when it is first needed. Some bring a dozen others, which would cost the
// start of the program a tenth of its time. It stays loaded.
class LateLibrary
{
public:
    explicit LateLibrary(const char* file);

    // Throws std::runtime_error when the system lacks the library or the function.
    template <class Function>
    Function Find(const char* name) const
    {
        return reinterpret_cast<Function>(Address(name));
    }

private:
    void* Address(const char* name) const;

    const char* file;
    void* handle;
};

// A member that is named and typed like a function of the library's header, without the prefix.
#define LATE_FUNCTION(library, prefix, name)                                                                 \
    decltype(&prefix##name) name = library.Find<decltype(&prefix##name)>(#prefix #name)
