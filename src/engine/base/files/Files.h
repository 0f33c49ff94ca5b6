#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Files as bytes and text; any thread.
namespace Files {

enum class Durable
{
    No,
    Yes // also synced to the disk: for what must outlive a power cut
};

Result<std::string> Read(const std::string& path);
// Written aside and then renamed: a killed process leaves the old or the new file. Makes parent folders.
Result<void> Write(const std::string& path, std::string_view bytes, Durable durable = Durable::No);
// Durable. The file that it replaces stays as a second copy under the other name; for a moment that is the
// only one.
Result<void> WriteKeepingOld(const std::string& path, const std::string& old, std::string_view bytes);
// Durable, for files that only their owner may read.
Result<void> WritePrivate(const std::string& path, std::string_view bytes);
Result<void> Append(const std::string& path, std::string_view bytes);

struct Part
{
    std::string path;
    std::string bytes;
};
// All are written aside before the first is renamed.
Result<void> WriteSet(std::span<const Part> parts, Durable durable = Durable::Yes);

// Also when it cannot be looked at, as in a locked folder.
bool Exists(const std::string& path);
bool IsFolder(const std::string& path);
// These two are -1 when there is none.
int64_t Size(const std::string& path);
int64_t ChangedAt(const std::string& path); // seconds since 1970 in UTC
// Names in the folder, in order.
std::vector<std::string> List(const std::string& folder);
Result<void> MakeFolders(const std::string& folder);

// Files or whole folders, in place of what stands at the target. Equal or nested paths are refused; the
// source goes only after every entry arrived; links are not followed.
Result<void> Copy(const std::string& from, const std::string& to);
Result<void> Move(const std::string& from, const std::string& to);
Result<void> Delete(const std::string& path);

// Whether a name from outside, "/" between folders, stays below the folder that it is looked up in.
bool StaysInside(std::string_view outsideName);
// A path below the folder for a name from outside; an error when the name would leave it.
Result<std::string> Join(const std::string& folder, std::string_view outsideName);
// One safe file name for an outside id: separators, dots and control characters are escaped, plain ids stay.
std::string SafeName(std::string_view id);

}

// The folders that the program works in; set once at the start.
namespace Folders {

std::string Data();     // what is kept between runs
std::string Packaged(); // content packed with the program
std::string Program();  // where "settings.json" and "user_settings.json" may lie

void SetData(const std::string& folder);
void SetPackaged(const std::string& folder);

}
