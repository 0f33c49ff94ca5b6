/*
 * Prepares a replacement beside its target and swaps it in with a rename. The constructor only
 * picks a free name in the target's folder; the caller fills that path and then calls
 * MoveIntoPlace, or the destructor deletes it. ClearLeftovers removes what dead processes left,
 * recognised by the process id in the name.
 */
#include "engine/base/files/Aside.h"

#include "engine/base/files/FileError.h"

#include <atomic>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <unistd.h>
#include <utility>
#include <vector>

namespace fs = std::filesystem;

std::string FolderOf(const std::string& path)
{
    const std::string folder = fs::path(path).parent_path();
    return folder.empty() ? "." : folder;
}

void Aside::ClearLeftovers(const std::string& folder)
{
    // The player may name any folder for the data, also a huge one; ours is flat.
    constexpr int deepest = 2;
    // Collected first and deleted after the walk, so the iterator never stands on a vanished
    // folder.
    std::vector<fs::path> leftovers;
    std::error_code error;
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error))
    {
        const std::string name = entry->path().filename();
        // For ".aside-1234-0" atoi stops at the dash and gives 1234. Without digits it gives 0,
        // which must not reach kill, where it means the own process group.
        const int writer = name.starts_with(prefix) ? std::atoi(name.c_str() + prefix.size()) : 0;
        // Signal 0 only probes. Only ESRCH proves that the process is gone; EPERM means that it
        // runs under another user.
        if (writer > 0 && kill(writer, 0) != 0 && errno == ESRCH)
            leftovers.push_back(entry->path());
        if (entry.depth() == deepest)
            entry.disable_recursion_pending();
    }
    for (const fs::path& leftover : leftovers)
        fs::remove_all(leftover, error);
}

Aside::Aside(const std::string& target) : target(target)
{
    static std::atomic<uint32_t> count = 0;
    const std::string start = FolderOf(target) + "/" + std::string(prefix) + std::to_string(getpid()) + "-";
    std::error_code ignored;
    // An earlier process with the same id may have left such a name. symlink_status makes a
    // dangling link count as taken too.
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

// Empties the other path, so that only one of the two deletes.
Aside::Aside(Aside&& other) noexcept : target(std::move(other.target)), path(std::exchange(other.path, {}))
{
}

Result<void> Aside::MoveIntoPlace()
{
    if (rename(path.c_str(), target.c_str()) != 0)
        return FileError(target);
    // The destructor now has nothing to delete; after a failed rename it still removes the
    // replacement.
    path.clear();
    return {};
}
