#pragma once

#include "engine/base/files/Files.h"
#include "engine/base/files/Pack.h"
#include "tools/packer/Mistakes.h"

#include <string>
#include <string_view>
#include <vector>

// The assets of a folder that has a folder for each kind. What else may stand beside those is named.
std::vector<PackEntry> PackKinds(const std::string& folder, const std::vector<std::string_view>& others,
                                 Mistakes& mistakes);

// The files of a folder as they stand, by their path below it, but for each folder "Bundle/Android": every
// folder in that is packed as a bundle, and "Android" beside them is their manifest.
std::vector<Files::Part> MirrorFolder(const std::string& folder, Mistakes& mistakes);

// The online game fetches its bundles from server/<program version>/namespace/main. Code asks for what is in
// them by the same short names as for packaged assets, and open bundles win; templates and scenes name it in
// full: "Assets/Resources/Bundle/Common/Lands/Garrison". A bundle's folder may name the bundles that it needs
// in needs.json. To publish the server's folder, copy the bundles first and the .json files last, and leave
// the old bundles there: running games still ask for them. A newer program is offered by texts/manifest.json.
//
// What the game asks a content server first: which program is the newest, and beside each folder with bundles
// their version, place and size. Content that is the same as in the last run's folder keeps its version.
void AddReleases(std::vector<Files::Part>& server, const std::string& content, const std::string& lastServer);

// What content may set on a component, a settings file, a map or a record within them, a line a field.
// Without a name, the names of all of these; an error tells the nearest one.
Result<std::string> Describe(std::string_view className);

// Reads the templates and scenes as the game will, with what they refer to in the packs.
void CheckObjects(const std::string& content, const std::vector<std::string_view>& packs, Mistakes& mistakes);
