/*
 * Looks up functions of the shared libcurl at run time; library and function table are static, set
 * up on first use.
 */
#include "engine/net/Curl.h"

#include <dlfcn.h>
#include <stdexcept>

void* Curl::Find(const char* name)
{
    static void* const library = dlopen("libcurl.so.4", RTLD_NOW);
    void* function = library ? dlsym(library, name) : nullptr;
    if (!function)
        throw std::runtime_error(dlerror());
    return function;
}

const Curl& Curl::Get()
{
    static const Curl functions;
    return functions;
}
