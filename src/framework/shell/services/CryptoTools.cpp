#include "framework/shell/services/CryptoTools.h"

#include "engine/base/codecs/DesCbc.h"

namespace Qel::CryptoTools {

static std::string_view StartVector(std::string_view key)
{
    return key.size() < 8 ? std::string_view() : key.substr(key.size() - 8);
}

Result<std::string> EncryptDES(std::string_view bytes, std::string_view encryptKey)
{
    return DesCbc::Encrypt(encryptKey.substr(0, 8), StartVector(encryptKey), bytes);
}

Result<std::string> DecryptDES(std::string_view bytes, std::string_view decryptKey)
{
    return DesCbc::Decrypt(decryptKey.substr(0, 8), StartVector(decryptKey), bytes);
}

}
