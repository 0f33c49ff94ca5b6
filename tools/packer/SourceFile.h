#pragma once

#include "engine/base/files/Pack.h"
#include "engine/base/json/Json.h"
#include "engine/base/json/JsonPlaces.h"
#include "tools/packer/Mistakes.h"

#include <string>
#include <string_view>
#include <vector>

// One authored file on its way into a pack: a step reads it and adds the assets that it makes of it.
class SourceFile
{
public:
    SourceFile(std::string path, std::string name, std::string bytes, std::vector<PackEntry>& entries,
               Mistakes& mistakes)
        : path(std::move(path)), name(std::move(name)), bytes(std::move(bytes)), entries(entries),
          mistakes(mistakes)
    {
    }

    // What the game asks for: the path below the folder of its kind, without extension.
    const std::string& Name() const { return name; }
    const std::string& Bytes() const { return bytes; }
    bool HasExtension(std::string_view extension) const { return path.ends_with(extension); }

    // The document in the file; missing, with the mistake told, when it is none.
    Json ReadJson(JsonPlaces* places = nullptr) const;
    // Another document, by its path from the folder that holds the kinds; missing when it is none.
    Json ReadOther(std::string_view otherPath) const;

    void Add(AssetKind kind, std::string content) { Add(kind, name, std::move(content)); }
    void Add(AssetKind kind, const std::string& assetName, std::string content);
    // Name the line in the text where one is known: "line 3: ...".
    void Mistake(const std::string& text) const { mistakes.Add(path, text); }
    void MistakenName(std::string_view wrong, const std::string& text,
                      const std::vector<std::string_view>& valid, int line = 0) const
    {
        mistakes.AddName(line > 0 ? path + ": line " + std::to_string(line) : path, wrong, text, valid);
    }

private:
    std::string path;
    std::string name;
    std::string bytes;
    std::vector<PackEntry>& entries;
    Mistakes& mistakes;
};
