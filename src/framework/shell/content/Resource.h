#pragma once

#include "framework/shell/content/AppMainifestSettings.h"
#include "framework/shell/content/NamespaceInfo.h"

class AudioClip;
class Template;
class Texture;

namespace Qel {

struct AppInfo
{
    std::string version;
    std::string iosUrl;
    std::string androidUrl;
    std::string date;
    int32_t androidSize = 0;
};

// The game's content: whether the content server has newer, which bundles are open, and what is in them.
// Main thread.
namespace Resource {

const AppMainifestSettings& Settings();
bool CanUpdateApp();
bool CanUpdateNamespace();
// Content comes from bundles; otherwise all of it is packaged.
bool AssetBundleStatus();
bool NamespaceStatus();
// The project's code is downloaded.
bool Script();
const std::string& MainNamespace();

// The check at the start of the program. It changes no version: that is for Update, or for a new program.
struct ContentCheck
{
    bool app = false;      // there is a newer program
    bool resource = false; // there is newer content
    bool success = true;
};
Task<ContentCheck> InitApp();

Task<> Update(UpdateCallback callback);
Task<> UpdateNamespace(std::string ns, bool automatic, UpdateCallback callback);
// All but the main one, with what the content server offers for them.
Task<std::vector<NamespaceInfo*>> InitNamespace();
// None when it can't be had. An empty namespace is the main one, here and below.
Task<std::optional<std::string>> Download(std::string filename, std::string ns = "");

// Kept for the whole run.
NamespaceInfo& GetNamespace(std::string_view ns);
bool Exist(std::string_view ns);
// The program that the content server offers; empty until it was asked.
const AppInfo& GetAppInfo();
const AppInfo& GetLocalAppInfo();
// This is the first start of this program.
bool IsNewInstall();

// Opens a bundle with those that it needs, in the current level.
Task<> LoadBundle(std::string bundleName, std::string variant, BundleCallback callback, std::string ns = "");
// Level 0 stays for the whole run. A scene has the level above it, which goes with all that came from it.
void PushBundle();
void PopBundle();
// Closes the bundles of the current level; what was taken from them lives on.
void UnloadBundle();

// By the name that its author gave it: from the open bundles, the lowest level first, then from the packaged
// assets.
Asset* LoadAsset(std::string_view name, AssetKind kind);
template <class T>
T* LoadAsset(std::string_view name)
{
    return static_cast<T*>(LoadAsset(name, T::assetKind));
}
// A text or the bytes of a table, valid while its bundle is open.
std::optional<std::string_view> LoadText(std::string_view name);

Texture* GetTexture(std::string_view tag);
AudioClip* GetAudioClip(std::string_view tag);
std::optional<std::string_view> GetLanguage(std::string_view language);
std::optional<std::string_view> GetOnlineLanguage(std::string_view language);
std::optional<std::string_view> GetData(std::string_view data, std::optional<std::string_view> language = {});
// Packaged ones only.
Template* GetObject(std::string_view path);
std::vector<Template*> GetAllObject(std::string_view path);

// For the start-up check: the manifest of all namespaces.
void SetNamespaces(const Json& manifest);
// For who changed one: keeps it on the disk.
void UpdateNamespaceInfo(const NamespaceInfo& info);
// Deletes the downloaded bundles that no namespace has in its version at hand.
void ClearOldBundles();

}

}
