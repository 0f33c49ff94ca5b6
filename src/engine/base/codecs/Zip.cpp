/*
 * Unpacks a zip archive from memory into a list of named entries, using libzip. The archive is
 * opened over the caller's bytes, then each entry has its name checked and its content read in
 * pieces. Every entry draws on one shared allowance, and the first failure ends the whole read
 * without a partial list.
 */
#include "engine/base/codecs/Zip.h"

#include "engine/base/files/Files.h"

#include <algorithm>
#include <memory>
#include <zip.h>

namespace {

// An Error with empty text means success here. The output must start no larger than the limit, or
// the subtraction below would wrap.
Error ReadAll(zip_file_t* file, size_t most, std::string& out)
{
    char buffer[16384];
    while (true)
    {
        const zip_int64_t count = zip_fread(file, buffer, sizeof buffer);
        if (count < 0)
            return {zip_file_strerror(file)};
        if (count == 0)
            return {};
        if (size_t(count) > most - out.size())
            return {"unpacks to more than is allowed"};
        out.append(buffer, count);
    }
}

}

namespace Zip {

Result<std::vector<Entry>> Read(std::string_view archive, const Limits& limits)
{
    if (archive.empty())
        return Error{"no zip archive: it is empty"}; // which the library takes for a new one
    zip_error_t error;
    zip_error_init(&error);
    // The 0 leaves the bytes with the caller: libzip neither copies nor frees them, so they must
    // outlive the open archive.
    zip_source_t* source = zip_source_buffer_create(archive.data(), archive.size(), 0, &error);
    // Discarding closes the archive without trying to write anything back.
    const std::unique_ptr<zip_t, decltype(&zip_discard)> zip(
        source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr, zip_discard);
    if (!zip)
    {
        const Error failure{std::string("no zip archive: ") + zip_error_strerror(&error)};
        // An opened archive owns its source, but after a failed opening it is still ours to free.
        // The message is copied before the error is cleared.
        zip_source_free(source);
        zip_error_fini(&error);
        return failure;
    }

    std::vector<Entry> entries;
    size_t room = limits.totalBytes;
    const zip_int64_t count = zip_get_num_entries(zip.get(), 0);
    for (zip_int64_t i = 0; i < count; i++)
    {
        const char* name = zip_get_name(zip.get(), i, 0);
        if (!name || !Files::StaysInside(name))
            return Error{"zip entry " + std::to_string(i) + " has a name that leaves its folder"};
        Entry& entry = entries.emplace_back(Entry{name, {}});
        const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(zip.get(), i, 0),
                                                                      zip_fclose);
        // The smaller limit counts: with the defaults, after 900 MB an entry may unpack to 124 MB,
        // not 256.
        const Error failure = file ? ReadAll(file.get(), std::min(limits.entryBytes, room), entry.bytes)
                                   : Error{zip_strerror(zip.get())};
        if (!failure.text.empty())
            return Error{"zip entry \"" + entry.name + "\": " + failure.text};
        room -= entry.bytes.size();
    }
    return entries;
}

}
