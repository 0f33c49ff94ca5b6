#pragma once

#include "engine/base/Result.h"
#include "engine/base/values/Value.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Files for those who go on without them: what fails is logged, not answered. Any thread.
namespace Qel::FileTools {

// The path of the folder, which is made when it is missing.
std::string CreateFolder(const std::string& path, std::string_view name);

// Writes a line. An existing file gets it at its end, or stays as it is when append is off.
void SaveFile(const std::string& path, std::string_view info, bool append);
// Replaces an existing file whole, or leaves it as it is when append is off.
void SaveByteFile(const std::string& path, std::string_view info, bool append);
std::optional<std::vector<std::string>> LoadFile(const std::string& path);
std::optional<std::string> LoadByteFile(const std::string& path);

// Whole kilobytes of each file, added up.
int32_t AllFileSize(const std::string& path);
// The name follows the path without a separator.
int32_t FileSize(const std::string& path, std::string_view name);

void DeleteFile(const std::string& path, std::string_view name);
void DeleteFolder(const std::string& dir);

// Files or folders, in place of what stands at the target. Each entry of a folder is told once all have
// arrived.
using EntryCallback = std::function<void(const std::string& entry)>;
void MoveFile(const std::string& source, const std::string& dest, const EntryCallback& callback = {});
void CopyFile(const std::string& source, const std::string& dest, const EntryCallback& callback = {});

// Bytes that read back as an equal value, every kind kept. Throws std::logic_error for a record of the
// client.
std::string Serialize(const Value& data);
Result<Value> Deserialize(std::string_view bytes);

}
