#pragma once

#include "engine/base/json/Json.h"
#include "engine/run/Task.h"

#include <string>

namespace Qel::StorageUpload {

// Sends a file to the storage that a server has signed it in for; the result is that server's description.
// Gives the file's public address.
Task<Result<std::string>> UploadOSS(std::string filepath, Json result, std::string mime);

}
