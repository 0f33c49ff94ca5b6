#include "engine/base/codecs/ZipWriter.h"

#include <zlib.h>

namespace {

void PutZipNumber(std::string& out, uint64_t number, int bytes)
{
    if (number >> (8 * bytes) != 0)
        throw std::logic_error("The files are too many or too large for a zip archive");
    for (int i = 0; i < bytes; i++)
        out += static_cast<char>(number >> (8 * i));
}

// The fields that an entry's header and its line in the directory share.
std::string ZipEntryFields(const Zip::Entry& entry)
{
    constexpr int version = 10, namesInUtf8 = 1 << 11, firstOfJanuary1980 = 0x21;
    std::string fields;
    PutZipNumber(fields, version, 2);
    PutZipNumber(fields, namesInUtf8, 2);
    PutZipNumber(fields, 0, 4); // method and time
    PutZipNumber(fields, firstOfJanuary1980, 2);
    PutZipNumber(fields, crc32_z(0, reinterpret_cast<const Bytef*>(entry.bytes.data()), entry.bytes.size()),
                 4);
    PutZipNumber(fields, entry.bytes.size(), 4); // packed
    PutZipNumber(fields, entry.bytes.size(), 4);
    PutZipNumber(fields, entry.name.size(), 2);
    PutZipNumber(fields, 0, 2); // extra fields
    return fields;
}

}

std::string Zip::Write(const std::vector<Entry>& entries)
{
    std::string files, directory;
    for (const Entry& entry : entries)
    {
        const std::string fields = ZipEntryFields(entry);
        // It was made by the version that it needs, and has no comment, disk or attributes.
        directory += "PK\1\2" + fields.substr(0, 2) + fields + std::string(10, '\0');
        PutZipNumber(directory, files.size(), 4);
        directory += entry.name;
        files += "PK\3\4" + fields + entry.name + entry.bytes;
    }
    std::string end = "PK\5\6" + std::string(4, '\0');
    PutZipNumber(end, entries.size(), 2); // on this disk
    PutZipNumber(end, entries.size(), 2);
    PutZipNumber(end, directory.size(), 4);
    PutZipNumber(end, files.size(), 4);
    PutZipNumber(end, 0, 2); // comment
    return files + directory + end;
}
