/*
 * Keeps one table of open bundles by key and a stack of levels, each of which remembers the keys
 * it opened and the asset names that came with them. Adding goes to the top level, while the
 * search for an asset starts at level 0, so a lower level wins when two hold the same name.
 * Emptying the top level takes its keys out of the shared table and unloads their bundles.
 */
#include "framework/shell/content/BundleLevels.h"

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/tree/assets/Bundles.h"
#include "framework/core/LogTools.h"

#include <algorithm>
#include <map>
#include <vector>

namespace Qel::BundleLevels {

namespace {

struct Level
{
    std::vector<std::string> keys;
    std::map<std::string, std::shared_ptr<Bundle>, std::less<>> assets; // by full name
    std::map<std::string, std::string, std::less<>> aliases;            // to full names
};

struct State
{
    std::map<std::string, std::shared_ptr<Bundle>, std::less<>> bundles;
    // Starts with one level, so that back() is valid before the first Push.
    std::vector<Level> levels = std::vector<Level>(1);
};

State& GetState()
{
    // Never destroyed: a program may end with bundles open.
    static auto& state = *new State;
    return state;
}

void AddAlias(Level& level, const std::string& alias, const std::string& fullName)
{
    // The first full name keeps an alias, as try_emplace leaves what is there. Adding the same
    // pair again gives no warning.
    if (level.aliases.try_emplace(alias, fullName).first->second != fullName)
        LogTools::Warn("Assets alias has exist: {0}", alias);
}

void Empty(Bundles::Taken taken)
{
    State& state = GetState();
    // Two levels may list the same key. The second extract then gives an empty node, and nothing
    // is unloaded twice.
    for (const std::string& key : state.levels.back().keys)
        if (const auto node = state.bundles.extract(key))
            Bundles::Unload(node.mapped(), taken);
    state.levels.back() = {};
}

}

std::shared_ptr<Bundle> Find(std::string_view key)
{
    const auto& bundles = GetState().bundles;
    const auto found = bundles.find(key);
    return found == bundles.end() ? nullptr : found->second;
}

void Add(const std::string& key, std::shared_ptr<Bundle> bundle, std::string_view prefix)
{
    // A scene's bundle belongs to who opens the scene.
    if (bundle->HoldsScenes())
        return;
    if (bundle->Items().empty())
        return LogTools::Warn("{0} all assets is empty", key);
    Level& level = GetState().levels.back();
    if (std::ranges::find(level.keys, key) == level.keys.end())
        level.keys.push_back(key);
    GetState().bundles[key] = bundle;
    for (const Pack::Item& item : bundle->Items())
    {
        const std::string fullName(item.name);
        level.assets[fullName] = bundle;
        // With the prefix "bundle/common/", "assets/resources/bundle/common/ui/icon.png" gets the
        // alias "ui/icon.png", and below also "ui/icon".
        const std::string alias = Text::Replace(Text::Replace(fullName, "assets/resources/", ""), prefix, "");
        AddAlias(level, alias, fullName);
        // Only a dot after the last slash begins an extension: "v1.2/icon" gets no shorter alias.
        if (const size_t dot = alias.rfind('.'); dot != alias.npos && alias.find('/', dot) == alias.npos)
            AddAlias(level, alias.substr(0, dot), fullName);
    }
}

void Push()
{
    GetState().levels.emplace_back();
    Log::NotAnError("push bundle:{0}", GetState().levels.size() - 1);
}

bool Pop()
{
    auto& levels = GetState().levels;
    if (levels.size() == 1)
        return false;
    Log::NotAnError("pop bundle:{0}", levels.size() - 1);
    // Empty works on the last level, so it must run before pop_back.
    Empty(Bundles::Taken::Destroy);
    levels.pop_back();
    return true;
}

void Unload()
{
    Log::NotAnError("unload bundle:{0}", GetState().levels.size() - 1);
    Empty(Bundles::Taken::Keep);
}

std::optional<Place> FindAsset(std::string_view lowerName)
{
    for (const Level& level : GetState().levels)
    {
        const auto alias = level.aliases.find(lowerName);
        // A full name is taken as it is, even when it is also the alias of another asset. A name
        // that is neither fails the search below, and the next level is tried.
        const bool isFull = alias == level.aliases.end() || level.assets.contains(lowerName);
        const auto found = level.assets.find(isFull ? lowerName : std::string_view(alias->second));
        if (found != level.assets.end())
            return Place{found->second, found->first};
    }
    return {};
}

}
