#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/Uri.h"
#include "engine/run/Workers.h"
#include "framework/shell/services/Manager.h"

#include <algorithm>

// The design tables as the manager server and the program's own folder hold them.
namespace Qel::Manager {

namespace {

std::string FileName(const Zip::Entry& entry)
{
    return entry.name.substr(entry.name.rfind('/') + 1);
}

// Whether all files were taken.
bool HandOver(const std::vector<Zip::Entry>& entries, const FileCallback& callback)
{
    const auto fails = [&](const Zip::Entry& entry) {
        const std::string name = FileName(entry);
        return !name.empty() && !RunGuarded(name, callback, name, entry.bytes);
    };
    return std::ranges::count_if(entries, fails) == 0;
}

}

Task<std::optional<std::string>> DownloadData(std::vector<std::string> data, Audience audience)
{
    std::string url = Url(Settings().dataUrl) + "?";
    for (const std::string& item : data)
        url += "data=" + Uri::Escape(item) + "&";
    if (audience == Audience::Manager)
        url += "manager=1&";
    auto bytes = co_await Download(std::move(url));
    if (bytes && bytes->empty())
    {
        Log::Error("Data {0} size is zero", Settings().dataUrl);
        bytes.reset();
    }
    co_return bytes;
}

Task<> DownloadData(FileCallback callback)
{
    static int32_t dataVersion = 0; // what this run has taken
    const int32_t current = (co_await GetVersion()).value_or(0);
    if (dataVersion >= current)
    {
        Log::Info("no need update version:{0}; last{1}", current, dataVersion);
        co_return;
    }
    Log::Info("need update version:{0}: last{1}", dataVersion, current);
    const auto archive = co_await DownloadData({}, Audience::Game);
    if (!archive)
        co_return;
    const auto entries = co_await Workers::Run([archive] { return Zip::Read(*archive); });
    if (!entries)
        Log::Error("Data {0}: {1}", Settings().dataUrl, entries.ErrorText());
    else if (HandOver(*entries, callback))
    {
        dataVersion = current;
        Log::Info("finish update version");
    }
}

std::string DataZipFile()
{
    return Folders::Packaged() + "/" + Settings().dataFile;
}

bool LoadDataWithZip(const FileCallback& callback)
{
    const std::string file = DataZipFile();
    return !Settings().dataFile.empty() && Files::Exists(file) &&
           LoadZip(file, [&](const Zip::Entry& entry) { callback(FileName(entry), entry.bytes); });
}

bool LoadZip(const std::string& file, const std::function<void(const Zip::Entry& entry)>& callback)
{
    const auto archive = Files::Read(file);
    const auto entries = archive ? Zip::Read(*archive) : Error{archive.ErrorText()};
    if (!entries)
    {
        Log::Error("{0}: {1}", file, entries.ErrorText());
        return false;
    }
    Log::Info("open zip");
    for (const Zip::Entry& entry : *entries)
        if (!entry.name.ends_with('/'))
            callback(entry);
    Log::Info("end");
    return true;
}

Result<void> SaveZip(const std::string& directoryName, const Zip::Entry& entry)
{
    const auto path = Files::Join(directoryName, entry.name);
    return path ? Files::Write(*path, entry.bytes) : Error{path.ErrorText()};
}

}
