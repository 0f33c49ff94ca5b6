#pragma once

#include "engine/base/json/JsonPlaces.h"
#include "tools/packer/Mistakes.h"

#include <set>
#include <string>
#include <vector>

class SceneObject;
struct AssetSlot;

// Checks the names by which content files point to texts, icons and scenes, and the tables of texts
// themselves.
class NameCheck
{
public:
    // Reads and checks the tables, the tips, the sounds and the manifests. The packs must be open.
    NameCheck(const std::string& content, const std::vector<std::string>& sceneFiles, Mistakes& mistakes);

    // An object as the game builds it from this file, with all below it.
    void CheckObject(const std::string& path, const std::string& text, const SceneObject& object) const;

private:
    using Names = std::set<std::string>;

    void CheckLanguages(const std::string& folder);
    Names CheckLanguage(const std::string& path) const;
    void CheckTables(const std::string& folder) const;
    void CheckTexts(const std::string& path, const JsonPlaces& places, const Json& row) const;
    void CheckAssets(const std::string& path, const JsonPlaces& places, const Json& rows,
                     const AssetSlot& slot) const;
    void CheckTips(const std::string& path) const;
    void CheckSounds(const std::string& path) const;
    void CheckManifests(const std::string& folder) const;
    void CheckName(const std::string& path, int line, const std::string& name, const Names& known,
                   const std::string& kind) const;

    Mistakes& mistakes;
    Names scenes;
    Names texts;         // "group:key"
    Names languageTexts; // the keys of the group "language"
};
