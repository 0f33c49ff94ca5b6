#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

// The cipher that some services speak: DES in CBC mode with PKCS#7 padding. Key and start vector are 8 bytes
// each. A failure is an error: nothing plain is ever handed back as if it were coded.
namespace DesCbc {

Result<std::string> Encrypt(std::string_view key, std::string_view start, std::string_view plain);
Result<std::string> Decrypt(std::string_view key, std::string_view start, std::string_view coded);

}
