#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/files/Pack.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Packaged assets by name and kind. Names have no extension and "/" between folders, and their case does not
// count. A missing asset gives none; a name that would leave the folder gives none and is logged.
namespace Resources {

// The packs that are searched, in order. Main thread, at the start.
void Open(std::shared_ptr<const Pack> pack);
void CloseAll();

// A view of the packed bytes, valid until the packs are closed.
std::optional<std::string_view> Find(std::string_view name, AssetKind kind);
// The names of all assets of a kind under a folder, in order.
std::vector<std::string> Under(std::string_view folder, AssetKind kind);

bool ReadSettings(std::string_view name, const FieldTable& table, void* record);
// From a text that lies elsewhere; mistakes are told with its name and line.
void ReadSettingsText(std::string_view name, std::string_view text, const FieldTable& table, void* record);

// A default record with the authored fields set, or none when there is no such asset.
template <class T>
std::unique_ptr<T> Settings(std::string_view name)
{
    auto record = std::make_unique<T>();
    if (!ReadSettings(name, T::Fields(), record.get()))
        return nullptr;
    return record;
}

}
