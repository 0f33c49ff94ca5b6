#pragma once

#include <string>
#include <typeinfo>

// A class as the code writes it, for the log.
std::string TypeName(const std::type_info& type);
