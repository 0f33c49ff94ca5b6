#pragma once

#include <string_view>

// Whether the bytes were signed (Ed25519) by the owner of a public key, which settings hold as base64.
// False also for a key or a signature that is none.
bool IsSigned(std::string_view bytes, std::string_view signature, std::string_view publicKey);
