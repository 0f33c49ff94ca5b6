/*
 * Opens a library at once and looks up its functions by name; a failed open shows only when
 * Address throws.
 */
#include "engine/base/LateLibrary.h"

#include <dlfcn.h>
#include <stdexcept>
#include <string>

LateLibrary::LateLibrary(const char* file) : file(file), handle(dlopen(file, RTLD_NOW))
{
}

void* LateLibrary::Address(const char* name) const
{
    void* const found = handle ? dlsym(handle, name) : nullptr;
    if (!found)
        throw std::runtime_error(std::string(file) + " has no " + name);
    return found;
}
