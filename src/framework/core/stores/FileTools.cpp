/*
 * Wraps the calls of Files for callers that don't handle errors: results are reduced to a log
 * line, a fallback or an empty optional. Told does this for calls that yield nothing but success
 * or failure. Moving and copying share their steps in Bring and differ only in the function passed
 * to it.
 */
#include "framework/core/stores/FileTools.h"

#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/Text.h"

namespace Qel::FileTools {

namespace {

bool Told(const Result<void>& done)
{
    if (!done)
        Log::Error(done.ErrorText());
    return bool(done);
}

using Transfer = Result<void> (*)(const std::string& from, const std::string& to);

void Bring(Transfer transfer, const std::string& source, const std::string& dest,
           const EntryCallback& callback)
{
    Log::Info(source + " -> " + dest);
    // A missing source ends here with no error; only the line above is in the log.
    if (!Files::Exists(source))
        return;
    // Listed before the transfer, since a moved folder can't be listed at its old place. A single
    // file gives no names, so the callback is not called for it.
    const std::vector<std::string> names =
        Files::IsFolder(source) ? Files::List(source) : std::vector<std::string>();
    if (!Told(transfer(source, dest)) || !callback)
        return;
    // The paths lie under the source, also after a move, when the entries already stand at the
    // target.
    for (const std::string& name : names)
        callback(source + "/" + name);
}

}

std::string CreateFolder(const std::string& path, std::string_view name)
{
    std::string folder = path + "/" + std::string(name);
    Told(Files::MakeFolders(folder));
    // The path is returned even when the folder could not be made; the log then has the reason.
    return folder;
}

void SaveFile(const std::string& path, std::string_view info, bool append)
{
    if (append || !Files::Exists(path))
        Told(Files::Append(path, std::string(info) + "\n"));
}

void SaveByteFile(const std::string& path, std::string_view info, bool append)
{
    // Append only permits the overwriting here: nothing is added to the end of the old content.
    if (append || !Files::Exists(path))
        Told(Files::Write(path, info));
}

std::optional<std::vector<std::string>> LoadFile(const std::string& path)
{
    const Result<std::string> text = Files::Read(path);
    if (!text)
    {
        Log::Write(Log::Severity::Exception, text.ErrorText());
        return {};
    }
    std::vector<std::string> lines = Text::Split(*text, '\n');
    // The text "a\nb\n" splits into "a", "b" and "", and the last is no line. Only one piece is
    // dropped, so blank lines before it remain.
    if (lines.back().empty())
        lines.pop_back();
    // Lines that end in "\r\n" still carry the "\r" after the split.
    for (std::string& line : lines)
        if (line.ends_with('\r'))
            line.pop_back();
    return lines;
}

std::optional<std::string> LoadByteFile(const std::string& path)
{
    Result<std::string> bytes = Files::Read(path);
    // A failure gives no value and, unlike in LoadFile, no log line.
    return bytes ? std::optional(*std::move(bytes)) : std::nullopt;
}

int32_t AllFileSize(const std::string& path)
{
    int32_t size = 0;
    for (const std::string& name : Files::List(path))
    {
        const std::string entry = path + "/" + name;
        // Folders add the sum of their own entries. The slash is put before the name because
        // FileSize adds none.
        size += Files::IsFolder(entry) ? AllFileSize(entry) : FileSize(path, "/" + name);
    }
    return size;
}

int32_t FileSize(const std::string& path, std::string_view name)
{
    // Rounds down for each file: two files of 1900 bytes add up to 2, though together they hold
    // more than 3 kilobytes.
    return int32_t(Files::Size(path + std::string(name)) / 1024);
}

void DeleteFile(const std::string& path, std::string_view name)
{
    const Result<std::string> file = Files::Join(path, name);
    // A name that can't be joined to the path is logged and nothing is deleted. A folder is left
    // alone without a word.
    if (!file)
        Log::Error(file.ErrorText());
    else if (!Files::IsFolder(*file))
        Told(Files::Delete(*file));
}

void DeleteFolder(const std::string& dir)
{
    // The counterpart of DeleteFile: a file at this path stays.
    if (Files::IsFolder(dir))
        Told(Files::Delete(dir));
}

void MoveFile(const std::string& source, const std::string& dest, const EntryCallback& callback)
{
    Bring(Files::Move, source, dest, callback);
}

void CopyFile(const std::string& source, const std::string& dest, const EntryCallback& callback)
{
    Bring(Files::Copy, source, dest, callback);
}

}
