/*
 * Reads, writes and lists files through system calls and std::filesystem. Write, WriteKeepingOld,
 * WritePrivate and WriteSet all go through WriteAside: it completes each new file under another
 * name, then renames them one by one, and syncs the folders last when asked. Append alone writes
 * straight into its target. Failures come back as results that name the path, or as plain values
 * from the queries such as Size and List.
 */
#include "engine/base/files/Files.h"

#include "engine/base/files/Aside.h"
#include "engine/base/files/FileError.h"

#include <algorithm>
#include <fcntl.h>
#include <filesystem>
#include <functional>
#include <set>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// Owns one descriptor and closes it at the end of its scope. It is not copied, as two owners would
// close the same number twice. Test it before use: a failed open leaves -1, with the reason in
// errno.
class OpenFile
{
public:
    OpenFile(const std::string& path, int flags, mode_t mode = 0666)
        : number(open(path.c_str(), flags | O_CLOEXEC, mode))
    {
    }
    ~OpenFile()
    {
        if (number >= 0)
            close(number);
    }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    explicit operator bool() const { return number >= 0; }

    // These three answer 0 or the system's error code.
    int ReadAll(std::string& out) const
    {
        struct stat about;
        if (fstat(number, &about) != 0)
            return errno;
        // One byte of room more shows the end. Files that the system makes up state no size at all.
        out.resize(about.st_size + 1);
        // With a stated size of 10 there is room for 11: the first read can bring 10 bytes and the
        // next one answers 0, the end. With a size of 0 the single byte fills up and the room
        // grows to 4098.
        for (size_t filled = 0;;)
        {
            if (filled == out.size())
                out.resize(2 * filled + 4096);
            const ssize_t count = read(number, out.data() + filled, out.size() - filled);
            // A signal broke in before anything was read; the same read is tried again.
            if (count < 0 && errno == EINTR)
                continue;
            if (count <= 0)
            {
                out.resize(filled);
                return count < 0 ? errno : 0;
            }
            filled += count;
        }
    }

    int WriteAll(std::string_view bytes) const
    {
        // One write may take only a part of the bytes, so it goes on with the rest.
        while (!bytes.empty())
        {
            const ssize_t count = write(number, bytes.data(), bytes.size());
            if (count < 0 && errno != EINTR)
                return errno;
            // After an interrupted write the count is -1; it counts as 0 here and the same bytes
            // are tried again.
            bytes.remove_prefix(std::max<ssize_t>(count, 0));
        }
        return 0;
    }

    int Sync() const { return fsync(number) == 0 ? 0 : errno; }

private:
    int number;
};

// Answers 0 or the system's error code.
int WriteNew(const std::string& path, std::string_view bytes, Files::Durable durable, mode_t mode)
{
    // O_EXCL makes this fail when something already has the name, instead of writing into it. The
    // mode counts only because the file is created here.
    const OpenFile file(path, O_WRONLY | O_CREAT | O_EXCL, mode);
    int error = file ? file.WriteAll(bytes) : errno;
    if (!error && durable == Files::Durable::Yes)
        error = file.Sync();
    return error;
}

// A rename changes the folder and not the file, so syncing the file alone would not keep its new
// name through a power cut.
Result<void> SyncFolder(const std::string& folder)
{
    const OpenFile opened(folder, O_RDONLY | O_DIRECTORY);
    return FileResult(folder, opened ? opened.Sync() : errno);
}

// Only refers to the path and bytes of the caller, which must outlive it.
struct PartView
{
    const std::string& path;
    std::string_view bytes;
};

// `makeRoom` runs when all new files are complete and none is in its place.
Result<void> WriteAside(std::span<const PartView> parts, Files::Durable durable, mode_t mode,
                        const std::function<Result<void>()>& makeRoom = {})
{
    std::vector<Aside> asides;
    std::set<std::string> folders;
    for (const PartView& part : parts)
    {
        const std::string folder = FolderOf(part.path);
        // Several parts may share a folder; it is made once here and synced once at the end.
        if (folders.insert(folder).second)
            if (auto made = Files::MakeFolders(folder); !made)
                return made;
        // A file cannot be renamed over a folder. Found here, this stops the whole set before any
        // part has moved.
        if (Files::IsFolder(part.path))
            return FileError(part.path, EISDIR);
        asides.emplace_back(part.path);
        if (const int error = WriteNew(asides.back().Path(), part.bytes, durable, mode))
            return FileError(part.path, error);
    }
    if (makeRoom)
        if (auto made = makeRoom(); !made)
            return made;
    // Each rename is one step, but the set is not: when the third fails, the first two new files
    // stay in place.
    for (Aside& aside : asides)
        if (auto moved = aside.MoveIntoPlace(); !moved)
            return moved;
    if (durable == Files::Durable::Yes)
        for (const std::string& folder : folders)
            if (auto synced = SyncFolder(folder); !synced)
                return synced;
    return {};
}

}

namespace Files {

Result<std::string> Read(const std::string& path)
{
    const OpenFile file(path, O_RDONLY);
    if (!file)
        return FileError(path);
    std::string bytes;
    if (const int error = file.ReadAll(bytes))
        return FileError(path, error);
    return bytes;
}

Result<void> Write(const std::string& path, std::string_view bytes, Durable durable)
{
    const PartView part{path, bytes};
    return WriteAside({&part, 1}, durable, 0666);
}

Result<void> WriteKeepingOld(const std::string& path, const std::string& old, std::string_view bytes)
{
    const PartView part{path, bytes};
    return WriteAside({&part, 1}, Durable::Yes, 0666, [&] {
        // ENOENT is the first write, when there is no file to keep yet. Any other failure stops
        // before the new file takes the place.
        return rename(path.c_str(), old.c_str()) == 0 || errno == ENOENT ? Result<void>() : FileError(old);
    });
}

Result<void> WritePrivate(const std::string& path, std::string_view bytes)
{
    const PartView part{path, bytes};
    // The file has this mode from its creation, so its text is at no moment open to other users.
    return WriteAside({&part, 1}, Durable::Yes, 0600);
}

Result<void> WriteSet(std::span<const Part> parts, Durable durable)
{
    std::vector<PartView> views;
    for (const Part& part : parts)
        views.push_back({part.path, part.bytes});
    return WriteAside(views, durable, 0666);
}

Result<void> Append(const std::string& path, std::string_view bytes)
{
    if (auto made = MakeFolders(FolderOf(path)); !made)
        return made;
    // With O_APPEND the system puts each write at the end that the file has then, even when
    // another writer has made it longer.
    const OpenFile file(path, O_WRONLY | O_CREAT | O_APPEND);
    return FileResult(path, file ? file.WriteAll(bytes) : errno);
}

bool Exists(const std::string& path)
{
    std::error_code ignored;
    // A failed look gives another type than not_found and so counts as existing. A link whose
    // target is gone counts as missing, since status follows links.
    return fs::status(path, ignored).type() != fs::file_type::not_found;
}

bool IsFolder(const std::string& path)
{
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}

int64_t Size(const std::string& path)
{
    std::error_code failed;
    const uintmax_t size = fs::file_size(path, failed);
    return failed ? -1 : static_cast<int64_t>(size);
}

int64_t ChangedAt(const std::string& path)
{
    struct stat status = {};
    return stat(path.c_str(), &status) == 0 ? status.st_mtime : -1;
}

std::vector<std::string> List(const std::string& folder)
{
    std::vector<std::string> names;
    std::error_code failed;
    // Skips the files that are still being written aside or were left there by a killed process.
    // An error ends the loop with the names found so far; a missing folder gives an empty list.
    for (fs::directory_iterator entry(folder, failed), end; !failed && entry != end; entry.increment(failed))
        if (std::string name = entry->path().filename(); !name.starts_with(Aside::prefix))
            names.push_back(std::move(name));
    std::sort(names.begin(), names.end());
    return names;
}

Result<void> MakeFolders(const std::string& folder)
{
    std::error_code failed;
    // Folders that already exist are no error.
    fs::create_directories(folder, failed);
    return FileResult(folder, failed.value());
}

}
