/*
 * Demangles a type's name, or returns the raw name when that fails.
 */
#include "engine/base/text/TypeName.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

std::string TypeName(const std::type_info& type)
{
    // The demangled name comes from malloc, hence std::free.
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : type.name();
}
