#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

// The cipher of the address service: the first 8 characters of the key text are the key, its last 8 the start
// vector.
namespace Qel::CryptoTools {

Result<std::string> EncryptDES(std::string_view bytes, std::string_view encryptKey);
Result<std::string> DecryptDES(std::string_view bytes, std::string_view decryptKey);

}
