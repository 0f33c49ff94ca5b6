/*
 * Reads, writes, copies and moves files, and replaces a target by a rename rather than writing
 * over it. Write, WritePrivate and WriteSet go through WriteAside, which fills an Aside beside
 * each target and renames them once all are written; Copy uses an Aside too. Append is the
 * exception and writes to the file itself. System failures come back as an Error that names a
 * path, while Exists, IsFolder, Size and List answer without a reason.
 */
#include "engine/base/Files.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <set>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>
#include <utility>

namespace fs = std::filesystem;

namespace {

constexpr std::string_view asidePrefix = ".aside-";

Error Failure(const std::string& path, int code)
{
    return {path + ": " + std::generic_category().message(code)};
}

Error Failure(const std::string& path, const std::error_code& code)
{
    return {path + ": " + code.message()};
}

// Owns one file descriptor from open to close. A failed open leaves the number negative and the
// reason in errno, which callers must read before another system call changes it.
class Handle
{
public:
    Handle(const std::string& path, int flags, mode_t mode = 0666)
        : number(open(path.c_str(), flags | O_CLOEXEC, mode))
    {
    }
    ~Handle()
    {
        if (number >= 0)
            close(number);
    }
    // A copy would close the same number twice, the second time perhaps after another file has
    // been given it.
    Handle(const Handle&) = delete;
    Handle& operator=(const Handle&) = delete;

    explicit operator bool() const { return number >= 0; }

    // These three answer 0 or the system's error code.
    int ReadAll(std::string& out) const
    {
        struct stat about;
        if (fstat(number, &about) != 0)
            return errno;
        // One byte of room more shows the end. Files that the system makes up state no size at all.
        out.resize(about.st_size + 1);
        // A file of 100 bytes gets room for 101: once 100 are read, the next read still has a byte
        // of room and answers 0, which is the end.
        for (size_t filled = 0;;)
        {
            // The room is full and the end not yet met: a file that states size 0 starts with 1
            // byte and grows to 4098.
            if (filled == out.size())
                out.resize(2 * filled + 4096);
            const ssize_t count = read(number, out.data() + filled, out.size() - filled);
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
        while (!bytes.empty())
        {
            const ssize_t count = write(number, bytes.data(), bytes.size());
            if (count < 0 && errno != EINTR)
                return errno;
            // A write may take only part of the bytes. An interrupted one gives -1, which counts
            // as 0 here, so the same bytes are tried again.
            bytes.remove_prefix(std::max<ssize_t>(count, 0));
        }
        return 0;
    }

    int Sync() const { return fsync(number) == 0 ? 0 : errno; }

private:
    int number;
};

std::string ParentOf(const std::string& path)
{
    const std::string parent = fs::path(path).parent_path();
    // A bare name such as a.txt has no parent part; its folder is the current one.
    return parent.empty() ? "." : parent;
}

// A name beside the path that nothing else uses.
std::string AsideName(const std::string& path)
{
    // The process id keeps processes apart and the count keeps threads apart. The check below
    // catches what an earlier process with the same id left behind.
    static std::atomic<uint32_t> count = 0;
    const std::string start =
        ParentOf(path) + "/" + std::string(asidePrefix) + std::to_string(getpid()) + "-";
    std::string name;
    std::error_code ignored;
    // The status is that of a link itself, so a link that leads nowhere also counts as a name in
    // use.
    do
        name = start + std::to_string(count++);
    while (fs::exists(fs::symlink_status(name, ignored)));
    return name;
}

// What is written but not yet in place; goes away unless it is renamed.
class Aside
{
public:
    // Only picks the name; nothing is on the disk yet. The name lies in the target's folder
    // because rename can't cross file systems.
    explicit Aside(const std::string& target) : target(target), path(AsideName(target)) {}
    ~Aside()
    {
        std::error_code ignored;
        if (!path.empty())
            fs::remove_all(path, ignored);
    }
    // The other's path must end up empty, or its destructor would remove the file when a vector of
    // these grows.
    Aside(Aside&& other) noexcept : target(std::move(other.target)), path(std::exchange(other.path, {})) {}

    const std::string& Path() const { return path; }

    Result<void> Write(std::string_view bytes, Files::Durable durable, mode_t mode) const
    {
        // O_EXCL makes the open fail if the name has come into use since AsideName looked.
        const Handle file(path, O_WRONLY | O_CREAT | O_EXCL, mode);
        if (!file)
            return Failure(target, errno);
        int error = file.WriteAll(bytes);
        // The bytes must reach the disk before the rename, or a power cut could leave the target's
        // name with incomplete content.
        if (!error && durable == Files::Durable::Yes)
            error = file.Sync();
        return error ? Result<void>(Failure(target, error)) : Result<void>();
    }

    Result<void> MoveIntoPlace()
    {
        if (rename(path.c_str(), target.c_str()) != 0)
            return Failure(target, errno);
        // An empty path tells the destructor that nothing is left to remove.
        path.clear();
        return {};
    }

private:
    std::string target;
    std::string path;
};

// A rename changes the folder, so it is sure to outlast a power cut only once the folder is synced
// as well.
Result<void> SyncFolder(const std::string& folder)
{
    const Handle handle(folder, O_RDONLY | O_DIRECTORY);
    const int error = handle ? handle.Sync() : errno;
    return error ? Result<void>(Failure(folder, error)) : Result<void>();
}

// Refers to the caller's path and bytes, which must outlive it.
struct PartView
{
    const std::string& path;
    std::string_view bytes;
};

// Writes all parts aside before it moves the first, so a failure while writing leaves the targets
// as they were, and the asides remove themselves on return. The moves then follow one by one: if
// one fails, the parts before it are already replaced.
Result<void> WriteAside(std::span<const PartView> parts, Files::Durable durable, mode_t mode)
{
    std::vector<Aside> asides;
    std::set<std::string> folders;
    for (const PartView& part : parts)
    {
        const std::string folder = ParentOf(part.path);
        if (folders.insert(folder).second)
            if (auto made = Files::MakeFolders(folder); !made)
                return made;
        // Found out here, while nothing has moved; the rename would fail on a folder only after
        // other parts were in place.
        if (Files::IsFolder(part.path))
            return Failure(part.path, EISDIR);
        asides.emplace_back(part.path);
        if (auto written = asides.back().Write(part.bytes, durable, mode); !written)
            return written;
    }
    for (Aside& aside : asides)
        if (auto moved = aside.MoveIntoPlace(); !moved)
            return moved;
    if (durable == Files::Durable::Yes)
        for (const std::string& folder : folders)
            if (auto synced = SyncFolder(folder); !synced)
                return synced;
    return {};
}

// The entry itself, whatever ways lead to its folder; a link stands for itself.
fs::path Place(const std::string& path)
{
    std::error_code ignored;
    fs::path plain = fs::absolute(path, ignored).lexically_normal();
    // A slash at the end leaves an empty file name: /a/b/ becomes /a/b here, so that b can be
    // split off below.
    if (!plain.has_filename())
        plain = plain.parent_path();
    return fs::weakly_canonical(plain.parent_path(), ignored) / plain.filename();
}

// Compares whole path elements, so /a/b holds /a/b and /a/b/c, but not /a/bc.
bool Holds(const fs::path& outer, const fs::path& inner)
{
    return std::mismatch(outer.begin(), outer.end(), inner.begin(), inner.end()).first == outer.end();
}

// Keeps Copy and Move from deleting their own source: clearing the target /a before /a/b is moved
// there would take /a/b with it.
Result<void> CheckApart(const std::string& from, const std::string& to)
{
    const fs::path source = Place(from), target = Place(to);
    if (Holds(source, target) || Holds(target, source))
        return Error{from + " and " + to + " are the same or lie in one another"};
    return {};
}

}

namespace Files {

Result<std::string> Read(const std::string& path)
{
    const Handle file(path, O_RDONLY);
    if (!file)
        return Failure(path, errno);
    std::string bytes;
    if (const int error = file.ReadAll(bytes))
        return Failure(path, error);
    return bytes;
}

Result<void> Write(const std::string& path, std::string_view bytes, Durable durable)
{
    const PartView part{path, bytes};
    return WriteAside({&part, 1}, durable, 0666);
}

// The mode applies from the moment the file is created, so other users can't open it even before
// it is in place.
Result<void> WritePrivate(const std::string& path, std::string_view bytes)
{
    const PartView part{path, bytes};
    return WriteAside({&part, 1}, Durable::No, 0600);
}

Result<void> WriteSet(std::span<const Part> parts, Durable durable)
{
    std::vector<PartView> views;
    for (const Part& part : parts)
        views.push_back({part.path, part.bytes});
    return WriteAside(views, durable, 0666);
}

// Writes straight to the file, so a failure may leave part of the bytes there. O_APPEND puts each
// write at the end, even if another writer has moved the end meanwhile.
Result<void> Append(const std::string& path, std::string_view bytes)
{
    if (auto made = MakeFolders(ParentOf(path)); !made)
        return made;
    const Handle file(path, O_WRONLY | O_CREAT | O_APPEND);
    const int error = file ? file.WriteAll(bytes) : errno;
    return error ? Result<void>(Failure(path, error)) : Result<void>();
}

bool Exists(const std::string& path)
{
    std::error_code ignored;
    return fs::exists(path, ignored);
}

bool IsFolder(const std::string& path)
{
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}

// Answers -1 when the size can't be told, as for a missing file.
int64_t Size(const std::string& path)
{
    std::error_code failed;
    const uintmax_t size = fs::file_size(path, failed);
    return failed ? -1 : static_cast<int64_t>(size);
}

std::vector<std::string> List(const std::string& folder)
{
    // A folder that can't be read gives an empty list; a failure on the way ends it with the names
    // found so far.
    std::vector<std::string> names;
    std::error_code failed;
    for (fs::directory_iterator entry(folder, failed), end; !failed && entry != end; entry.increment(failed))
        // The rest of a write whose process was killed is no file of the folder.
        if (std::string name = entry->path().filename(); !name.starts_with(asidePrefix))
            names.push_back(std::move(name));
    // The system lists entries in no particular order.
    std::sort(names.begin(), names.end());
    return names;
}

Result<void> MakeFolders(const std::string& folder)
{
    std::error_code failed;
    fs::create_directories(folder, failed);
    return failed ? Result<void>(Failure(folder, failed)) : Result<void>();
}

// The copy is complete before the target is deleted, so a failed copy leaves the target as it was.
// The delete is needed because rename doesn't replace a folder that has content.
Result<void> Copy(const std::string& from, const std::string& to)
{
    if (auto apart = CheckApart(from, to); !apart)
        return apart;
    if (auto made = MakeFolders(ParentOf(to)); !made)
        return made;
    Aside aside(to);
    std::error_code failed;
    fs::copy(from, aside.Path(), fs::copy_options::recursive | fs::copy_options::copy_symlinks, failed);
    if (failed)
        return Failure(from, failed);
    if (auto cleared = Delete(to); !cleared)
        return cleared;
    return aside.MoveIntoPlace();
}

Result<void> Move(const std::string& from, const std::string& to)
{
    if (auto apart = CheckApart(from, to); !apart)
        return apart;
    if (auto made = MakeFolders(ParentOf(to)); !made)
        return made;
    if (rename(from.c_str(), to.c_str()) == 0)
        return {};
    // Another disk, or a folder stands at the target.
    if (auto copied = Copy(from, to); !copied)
        return copied;
    // Reached only when the copy stands in place, so a failure before this leaves the source
    // whole.
    return Delete(from);
}

Result<void> Delete(const std::string& path)
{
    std::error_code failed;
    fs::remove_all(path, failed);
    return failed ? Result<void>(Failure(path, failed)) : Result<void>();
}

bool StaysInside(std::string_view name)
{
    const auto isUnsafe = [](unsigned char c) { return c < ' ' || c == 0x7f || c == '\\'; };
    if (name.empty() || name.front() == '/' || std::any_of(name.begin(), name.end(), isUnsafe))
        return false;
    if (name.size() > 1 && name[1] == ':')
        return false; // a drive
    // Takes the parts between slashes one by one: a/../b gives a and then .., which is refused
    // although the whole would stay inside, while a..b is a single part and passes.
    for (size_t start = 0, end = 0; end != name.npos; start = end + 1)
    {
        end = name.find('/', start);
        if (name.substr(start, end - start) == "..")
            return false;
    }
    return true;
}

Result<std::string> Join(const std::string& folder, std::string_view outsideName)
{
    // SafeName also keeps control characters out of the message.
    if (!StaysInside(outsideName))
        return Error{"A name that leaves its folder is refused: " + SafeName(outsideName)};
    return folder + "/" + std::string(outsideName);
}

// Different ids give different names because % is itself escaped: a/b becomes a%2Fb, while the id
// a%2Fb becomes a%252Fb. With dots escaped too, no result is . or .. either.
std::string SafeName(std::string_view id)
{
    // No other id ends up as a lone %, since elsewhere two digits follow it.
    if (id.empty())
        return "%";
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string name;
    for (const unsigned char c : id)
        if (c < ' ' || c == 0x7f || std::string_view("./\\:%").find(char(c)) != std::string_view::npos)
            name += {'%', digits[c >> 4], digits[c & 15]};
        else
            name += char(c);
    return name;
}

}
