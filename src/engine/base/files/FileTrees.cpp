/*
 * Copies, moves and deletes files or whole folders. Copy and Move first check that neither path
 * holds the other, then make the parent folders of the target. Move tries a plain rename and falls
 * back on Copy and then Delete, so its source is still there when the copy fails.
 */
#include "engine/base/files/Aside.h"
#include "engine/base/files/FileError.h"
#include "engine/base/files/Files.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

// The entry itself, whatever ways lead to its folder; a link stands for itself.
fs::path Place(const std::string& path)
{
    std::error_code ignored;
    fs::path plain = fs::absolute(path, ignored).lexically_normal();
    // "/a/b/" ends in an empty name; its parent path is "/a/b", the entry that is meant.
    if (!plain.has_filename())
        plain = plain.parent_path();
    return fs::weakly_canonical(plain.parent_path(), ignored) / plain.filename();
}

// Compares whole parts of the paths: "/a/b" holds itself and "/a/b/c", but not "/a/bc".
bool Holds(const fs::path& outer, const fs::path& inner)
{
    return std::mismatch(outer.begin(), outer.end(), inner.begin(), inner.end()).first == outer.end();
}

Result<void> CheckApart(const std::string& from, const std::string& to)
{
    const fs::path source = Place(from), target = Place(to);
    if (Holds(source, target) || Holds(target, source))
        return Error{from + " and " + to + " are the same or lie in one another"};
    return {};
}

}

namespace Files {

Result<void> Copy(const std::string& from, const std::string& to)
{
    if (auto apart = CheckApart(from, to); !apart)
        return apart;
    if (auto made = MakeFolders(FolderOf(to)); !made)
        return made;
    Aside aside(to);
    std::error_code failed;
    fs::copy(from, aside.Path(), fs::copy_options::recursive | fs::copy_options::copy_symlinks, failed);
    if (failed)
        return FileError(from, failed.value());
    // A file is replaced in one step; a folder has to go first.
    if (aside.MoveIntoPlace())
        return {};
    // From here until the second move succeeds nothing stands at the target. The complete copy
    // already lies aside, so only a rename is left to do.
    if (auto cleared = Delete(to); !cleared)
        return cleared;
    return aside.MoveIntoPlace();
}

Result<void> Move(const std::string& from, const std::string& to)
{
    if (auto apart = CheckApart(from, to); !apart)
        return apart;
    if (auto made = MakeFolders(FolderOf(to)); !made)
        return made;
    if (rename(from.c_str(), to.c_str()) == 0)
        return {};
    // Another disk, or a folder stands at the target.
    if (auto copied = Copy(from, to); !copied)
        return copied;
    return Delete(from);
}

Result<void> Delete(const std::string& path)
{
    std::error_code failed;
    // A path that does not exist is no error here, so deleting twice succeeds.
    fs::remove_all(path, failed);
    return FileResult(path, failed.value());
}

}
