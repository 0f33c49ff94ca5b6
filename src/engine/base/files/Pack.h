#pragma once

#include "engine/base/Result.h"
#include "engine/base/text/EnumNames.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

enum class AssetKind : uint8_t
{
    Settings,
    Text, // read as text and as bytes
    Texture,
    Sprite,
    Audio,
    Mixer,
    Material,
    Mesh,
    Font,
    Template,
    Scene,
    Graph,
    Manifest
};
std::span<const EnumName> NamesOf(AssetKind);

struct PackEntry
{
    std::string name; // lower case
    AssetKind kind = AssetKind::Text;
    std::string bytes;
};

// Many assets in one file. The packaged resources are one pack, every downloadable bundle is another: there
// is one format and one reader. The index is checked whole before anything is handed out.
class Pack
{
public:
    static Result<std::shared_ptr<const Pack>> Open(const std::string& path);
    static Result<std::shared_ptr<const Pack>> FromBytes(std::string bytes, std::string source);
    // Two entries of one name and kind are a wrong call.
    static std::string Write(std::vector<PackEntry> entries);

    struct Item
    {
        std::string_view name;
        AssetKind kind;
        std::string_view bytes;
    };
    // In order of name.
    const std::vector<Item>& Items() const { return items; }
    std::optional<std::string_view> Find(std::string_view lowerName, AssetKind kind) const;
    const std::string& Source() const { return source; }

    ~Pack();

private:
    Pack() = default;
    Result<void> ReadIndex();

    std::string source;
    std::string_view bytes;
    std::string owned;   // when it was read from memory
    void* map = nullptr; // when it is a mapped file
    std::vector<Item> items;
};
