#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

// The two alphabets in use. Reading is strict: a wrong character, blank or padding is an error.
namespace Base64 {

std::string Encode(std::string_view bytes);
Result<std::string> Decode(std::string_view text);

// For addresses: "-" and "_", and no padding.
std::string EncodeUrl(std::string_view bytes);
Result<std::string> DecodeUrl(std::string_view text);

}
