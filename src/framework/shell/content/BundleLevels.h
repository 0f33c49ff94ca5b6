#pragma once

#include "engine/tree/assets/Bundle.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

// The open bundles, in levels, and the names of what is in them.
namespace Qel::BundleLevels {

// None when it is not open.
std::shared_ptr<Bundle> Find(std::string_view key);
// To the current level. The prefix is the folder that the names of its assets begin with.
void Add(const std::string& key, std::shared_ptr<Bundle> bundle, std::string_view prefix);

void Push();
// False at level 0, which stays.
bool Pop();
void Unload();

struct Place
{
    std::shared_ptr<Bundle> bundle;
    std::string fullName;
};
std::optional<Place> FindAsset(std::string_view lowerName);

}
