#include "engine/net/http/Curl.h"

#include <dlfcn.h>
#include <stdexcept>

namespace {

void* OrThrow(void* found)
{
    if (!found)
        throw std::runtime_error(dlerror());
    return found;
}

}

void* Curl::Find(const char* name)
{
    static void* const library = OrThrow(dlopen("libcurl.so.4", RTLD_NOW));
    return OrThrow(dlsym(library, name));
}

const Curl& Curl::Get()
{
    static const Curl functions;
    return functions;
}
