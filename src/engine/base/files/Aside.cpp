#include "engine/base/files/Aside.h"

#include "engine/base/files/FileError.h"

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <unistd.h>
#include <utility>

namespace fs = std::filesystem;

std::string FolderOf(const std::string& path)
{
    const std::string folder = fs::path(path).parent_path();
    return folder.empty() ? "." : folder;
}

Aside::Aside(const std::string& target) : target(target)
{
    static std::atomic<uint32_t> count = 0;
    const std::string start = FolderOf(target) + "/" + std::string(prefix) + std::to_string(getpid()) + "-";
    std::error_code ignored;
    do
        path = start + std::to_string(count++);
    while (fs::exists(fs::symlink_status(path, ignored)));
}

Aside::~Aside()
{
    std::error_code ignored;
    if (!path.empty())
        fs::remove_all(path, ignored);
}

Aside::Aside(Aside&& other) noexcept : target(std::move(other.target)), path(std::exchange(other.path, {}))
{
}

Result<void> Aside::MoveIntoPlace()
{
    if (rename(path.c_str(), target.c_str()) != 0)
        return FileError(target);
    path.clear();
    return {};
}
