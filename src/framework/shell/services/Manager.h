#pragma once

#include "engine/base/codecs/Zip.h"
#include "engine/base/json/Json.h"
#include "engine/run/Task.h"
#include "framework/shell/services/ManagerSettings.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The manager and data server. Its replies are {"status", "result"}; what is awaited here is the result, or
// an error or none after a failure, which the log tells too. Main thread.
namespace Qel::Manager {

const ManagerSettings& Settings();
// Host and port, with "https://" before them where the server has it.
void SetDomain(std::string domain);
// The address of a path there.
std::string Url(std::string_view path);

// The members of the data are the query.
Task<Result<Json>> Get(std::string url, Json data = {});
Task<Result<Json>> Post(std::string url, Json data);
Task<std::optional<std::string>> Download(std::string url);

// As JSON text.
Task<std::optional<std::string>> GetRoom(std::string userId);
Task<std::optional<Json>> SearchUser(std::string keyword, int32_t number, int32_t page);
Task<std::optional<int32_t>> GetVersion();

enum class Audience : uint8_t
{
    Game,
    Manager
};
// The named tables, or all, as a zip archive.
Task<std::optional<std::string>> DownloadData(std::vector<std::string> data, Audience audience);

using FileCallback = std::function<void(const std::string& name, const std::string& bytes)>;
// Hands over each file of the tables when the server has newer ones than this run has seen.
Task<> DownloadData(FileCallback callback);

// The tables packaged with the program.
std::string DataZipFile();
// False when there are none that can be read; then nothing is handed over.
bool LoadDataWithZip(const FileCallback& callback);

bool LoadZip(const std::string& file, const std::function<void(const Zip::Entry& entry)>& callback);
// Writes the entry below the folder; a name that would leave it is refused.
Result<void> SaveZip(const std::string& directoryName, const Zip::Entry& entry);

}
