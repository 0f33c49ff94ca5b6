/*
 * Fetches files over HTTP, keeps them below the data folder and hands the result to a callback.
 * Kept derives the file name from the address, Fetch downloads what is not there yet, and Load
 * reads the file and replaces a damaged one. The public methods start these coroutines detached
 * and return without a result, so the callback is the one place where success or failure shows. It
 * must not be empty.
 */
#include "engine/base/files/Files.h"
#include "engine/net/http/Http.h"
#include "engine/run/Tasks.h"
#include "engine/tree/assets/Bundles.h"
#include "engine/view/ViewContent.h"
#include "engine/view/art/Texture.h"
#include "framework/core/texts/StringTools.h"
#include "framework/shell/Game.h"

// Pictures, bundles and other files from addresses that others name.
namespace Qel {

namespace {

struct Kept
{
    std::string url;
    std::string file;

    // The name depends on the address alone, so asking for the same address again finds the same
    // file. Another query text in the address makes another file.
    Kept(const std::string& url, std::string_view folder, std::string_view suffix)
        : url(url), file(Format("{0}/{1}/{2}.{3}", Folders::Data(), folder, StringTools::Md5(url), suffix))
    {
    }
};

// Whether the file is there, fetched when it was not.
Task<bool> Fetch(const Kept& kept)
{
    // Being there is enough; the content is not checked. The caller has to keep the Kept alive
    // until the task ends, as this coroutine holds just a reference.
    if (Files::Exists(kept.file))
        co_return true;
    const auto reply = co_await Http::Send({.url = kept.url, .file = kept.file});
    if (!reply->error.empty())
        Log::Warning("{0}", reply->error);
    co_return reply->error.empty();
}

// What the file holds, as the reader gives it. A kept file that is damaged is fetched once more.
template <class T>
Task<std::shared_ptr<T>> Load(Kept kept,
                              std::function<Task<std::shared_ptr<T>>(const std::string& file)> read)
{
    // With a damaged kept file the first round reads null and deletes it; the second finds no
    // file, sets wasKept to false, downloads and reads again. If that fails too, the file is
    // deleted and the loop ends. A file that was not there at first gets one round.
    for (bool wasKept = true; wasKept;)
    {
        wasKept = Files::Exists(kept.file);
        if (!co_await Fetch(kept))
            break;
        if (const std::shared_ptr<T> found = co_await read(kept.file))
            co_return found;
        (void)Files::Delete(kept.file);
    }
    co_return nullptr;
}

Task<std::shared_ptr<Texture>> ReadImage(const std::string& file)
{
    const auto bytes = Files::Read(file);
    auto read = bytes ? ViewContent::ReadTexture(file, *bytes) : Error{bytes.ErrorText()};
    // Ownership passes from the reader's result to the shared pointer.
    if (read)
        co_return std::shared_ptr<Texture>(static_cast<Texture*>(read->release()));
    Log::Warning("{0}", read.ErrorText());
    co_return nullptr;
}

Task<std::shared_ptr<Bundle>> ReadBundle(const std::string& file)
{
    const auto load = Bundles::Open(file);
    // Looks once a frame, so the main loop goes on while the bundle opens. Load takes a null
    // result for a damaged file.
    while (!load->IsDone())
        co_await Tasks::NextFrame();
    co_return load->Result();
}

template <class T>
Task<> Answer(Task<std::shared_ptr<T>> load, std::function<void(std::shared_ptr<T>)> CB)
{
    CB(co_await load);
}

Task<> AnswerPath(Kept kept, std::function<void(const std::string& file)> CB)
{
    // No reader looks at the file here, so a damaged one stays and its path is given out.
    CB(co_await Fetch(kept) ? kept.file : "");
}

}

void Game::LoadImage(const std::string& url, std::function<void(std::shared_ptr<Texture>)> CB)
{
    // The file ends in png whatever the address ends in.
    if (!url.empty())
        Answer(Load<Texture>(Kept(url, "imageTmp", "png"), ReadImage), std::move(CB)).Detach();
}

void Game::LoadAssetbundle(const std::string& url, std::function<void(std::shared_ptr<Bundle>)> CB)
{
    if (!url.empty())
        Answer(Load<Bundle>(Kept(url, "assetBundleTmp", "model"), ReadBundle), std::move(CB)).Detach();
}

void Game::LoadUrlAsyn(const std::string& url, std::string_view folderName, std::string_view suffix,
                       std::function<void(const std::string& file)> CB)
{
    // Who takes the suffix from the address lets others name it.
    if (!Files::StaysInside(Format("./{0}/.{1}", folderName, suffix)))
    {
        // The hash can't lead out of the folder, so folder name and suffix are what is tested:
        // ".." and "png" give "./../.png", which is refused. CB then runs before this method
        // returns.
        Log::Warning("No file is kept outside the data folder: \"{0}\", \"{1}\"", folderName, suffix);
        return CB("");
    }
    AnswerPath(Kept(url, folderName, suffix), std::move(CB)).Detach();
}

}
