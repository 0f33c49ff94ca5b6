/*
 * Writes and reads packs of assets. Write sorts the entries and lays out the index and then the
 * contents. Open maps a file and FromBytes takes over a string; both then run ReadIndex, which
 * checks every length and fills the items with views into those bytes, without copying. Find
 * searches these items by halves, which works only because the writer, the check and the search
 * share one order.
 */
#include "engine/base/files/Pack.h"

#include "engine/base/files/FileError.h"

#include <algorithm>
#include <fcntl.h>
#include <stdexcept>
#include <sys/mman.h>
#include <sys/stat.h>
#include <tuple>
#include <unistd.h>

// The file, numbers little-endian: the mark, 4 bytes number of entries; for each entry 1 byte kind, 2 bytes
// length of its name, 8 bytes length of its content, the name; then all contents in the same order, to the
// last byte of the file. Entries stand in order of name and kind.

namespace {

constexpr std::string_view mark = "hexpack1";
constexpr size_t entryHead = 1 + 2 + 8;

// Lowest byte first: 258 in a width of 2 becomes the bytes 2 and 1.
void AppendNumber(std::string& out, uint64_t value, int width)
{
    for (int i = 0; i < width; i++)
        out += static_cast<char>(value >> (8 * i));
}

// Takes the number off the front. The caller must have checked that so many bytes are left.
uint64_t TakeNumber(std::string_view& bytes, int width)
{
    uint64_t value = 0;
    // Without the step through uint8_t a byte from 0x80 on could become negative and set all the
    // higher bits.
    for (int i = 0; i < width; i++)
        value |= uint64_t(uint8_t(bytes[i])) << (8 * i);
    bytes.remove_prefix(width);
    return value;
}

// Fits entries to be written as well as items that were read. The tuple holds a view of the name,
// so it must not outlive the entry.
constexpr auto orderOf = [](const auto& entry) {
    return std::tuple(std::string_view(entry.name), entry.kind);
};

}

std::span<const EnumName> NamesOf(AssetKind)
{
    static constexpr EnumName names[] = {
        {int(AssetKind::Settings), "settings"}, {int(AssetKind::Text), "text"},
        {int(AssetKind::Texture), "texture"},   {int(AssetKind::Sprite), "sprite"},
        {int(AssetKind::Audio), "audio"},       {int(AssetKind::Mixer), "mixer"},
        {int(AssetKind::Material), "material"}, {int(AssetKind::Mesh), "mesh"},
        {int(AssetKind::Font), "font"},         {int(AssetKind::Template), "template"},
        {int(AssetKind::Scene), "scene"},       {int(AssetKind::Graph), "graph"},
        {int(AssetKind::Manifest), "manifest"}};
    return names;
}

std::string Pack::Write(std::vector<PackEntry> entries)
{
    std::ranges::sort(entries, {}, orderOf);
    // After sorting, equal entries stand side by side, so comparing neighbours finds them all.
    if (const auto twice = std::ranges::adjacent_find(entries, {}, orderOf); twice != entries.end())
        throw std::logic_error("two assets of one kind are named " + twice->name);
    std::string out(mark);
    AppendNumber(out, entries.size(), 4);
    for (const PackEntry& entry : entries)
    {
        // The length has only two bytes in the index; a longer name would be cut to a wrong
        // number.
        if (entry.name.size() > UINT16_MAX)
            throw std::logic_error("the name of an asset is too long");
        AppendNumber(out, uint64_t(entry.kind), 1);
        AppendNumber(out, entry.name.size(), 2);
        AppendNumber(out, entry.bytes.size(), 8);
        out += entry.name;
    }
    for (const PackEntry& entry : entries)
        out += entry.bytes;
    return out;
}

Result<void> Pack::ReadIndex()
{
    const auto broken = [this](const std::string& what) { return Error{source + ": " + what}; };
    std::string_view rest = bytes;
    if (!rest.starts_with(mark) || rest.size() < mark.size() + 4)
        return broken("is no pack of assets");
    rest.remove_prefix(mark.size());
    const uint64_t count = TakeNumber(rest, 4);
    // Checked before memory is reserved for the count. Each entry takes at least 11 bytes, so 100
    // bytes left can hold 9 at most; a higher count is refused at once.
    if (count > rest.size() / entryHead)
        return broken("is cut off in its index");
    items.reserve(count);
    std::vector<uint64_t> sizes;
    for (uint64_t i = 0; i < count; i++)
    {
        // Needed again for each entry, since the names take room that the check of the count left
        // out.
        if (rest.size() < entryHead)
            return broken("is cut off in its index");
        const auto kind = static_cast<AssetKind>(TakeNumber(rest, 1));
        const size_t nameSize = TakeNumber(rest, 2);
        sizes.push_back(TakeNumber(rest, 8));
        if (rest.size() < nameSize)
            return broken("is cut off in its index");
        items.push_back({rest.substr(0, nameSize), kind, {}});
        rest.remove_prefix(nameSize);
        // Refuses unknown kinds, and with >= also entries that are equal or out of order: the
        // search in Find would miss assets otherwise.
        if (NameOf(kind).empty() || (i > 0 && orderOf(items[i - 1]) >= orderOf(items[i])))
            return broken("has a broken index at entry " + std::to_string(i));
    }
    for (uint64_t i = 0; i < count; i++)
    {
        // Compares with what is left instead of adding up offsets, so a huge size cannot overflow.
        if (sizes[i] > rest.size())
            return broken("is cut off");
        items[i].bytes = rest.substr(0, sizes[i]);
        rest.remove_prefix(sizes[i]);
    }
    return rest.empty() ? Result<void>() : broken("has bytes behind its last entry");
}

Result<std::shared_ptr<const Pack>> Pack::Open(const std::string& path)
{
    // The constructor is private, so make_shared cannot call it.
    const std::shared_ptr<Pack> pack(new Pack);
    pack->source = path;
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return FileError(path);
    struct stat about = {};
    fstat(file, &about);
    // The map stays when the file is closed, and also when a newer file takes its name.
    void* map = about.st_size > 0 ? mmap(nullptr, about.st_size, PROT_READ, MAP_PRIVATE, file, 0) : nullptr;
    // Kept now, because close may change errno.
    const int error = errno;
    close(file);
    if (map == MAP_FAILED)
        return FileError(path, error);
    // Set before the index is read, so that the destructor also unmaps a file that turns out
    // broken.
    pack->map = map;
    pack->bytes = {static_cast<const char*>(map), size_t(about.st_size)};
    if (auto read = pack->ReadIndex(); !read)
        return Error{read.ErrorText()};
    return std::shared_ptr<const Pack>(pack);
}

Result<std::shared_ptr<const Pack>> Pack::FromBytes(std::string bytes, std::string source)
{
    const std::shared_ptr<Pack> pack(new Pack);
    pack->source = std::move(source);
    pack->owned = std::move(bytes);
    // Taken after the text has reached its last place: a short string lies inside the object
    // itself, and a view from before the move would point to the old one.
    pack->bytes = pack->owned;
    if (auto read = pack->ReadIndex(); !read)
        return Error{read.ErrorText()};
    return std::shared_ptr<const Pack>(pack);
}

Pack::~Pack()
{
    // The size of the view is the size of the map, so the view must stay whole; ReadIndex shortens
    // a copy of it.
    if (map)
        munmap(map, bytes.size());
}

std::optional<std::string_view> Pack::Find(std::string_view lowerName, AssetKind kind) const
{
    // Gives the first item that is not before the wanted one, which may be a different asset;
    // hence the check that follows.
    const auto found = std::ranges::lower_bound(items, std::tuple(lowerName, kind), {}, orderOf);
    if (found == items.end() || found->name != lowerName || found->kind != kind)
        return {};
    return found->bytes;
}
