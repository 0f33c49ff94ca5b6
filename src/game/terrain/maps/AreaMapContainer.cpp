/*
 * Keeps units by their position and converts them to MessagePack bytes and back. Add and Remove
 * mark the container as edited; Encode writes new bytes only after such a mark and otherwise
 * returns those it has. Decode replaces units and bytes together and clears the mark. Units store
 * numbers for layer and asset, which the manager turns into names when Assets is called.
 */
#include "game/terrain/maps/AreaMapContainer.h"

#include "engine/base/Log.h"
#include "engine/base/values/MessagePack.h"
#include "engine/tree/SceneObject.h"
#include "framework/client/logic/channels/AreaConnect.h"

#include <cmath>

namespace Qel {

namespace {

bool IsPlace(Vec3f position)
{
    // False for infinities and for NaN, which would be no usable key.
    return std::isfinite(position.x) && std::isfinite(position.y) && std::isfinite(position.z);
}

AreaMapContainer::AreaInlineUnit ReadAreaUnit(const Value& row)
{
    // A row is layer, index, three numbers of position and four of rotation, in the order in which
    // Encode writes them.
    const auto at = [&row](size_t field, size_t part) { return row.At(field).At(part).ToFloat(); };
    return {row.At(0).ToInt32(),
            row.At(1).ToInt32(),
            {at(2, 0), at(2, 1), at(2, 2)},
            {at(3, 0), at(3, 1), at(3, 2), at(3, 3)}};
}

AreaMapManager& MakeDemoManager()
{
    SceneObject& object = *SceneObject::New("AreaMap");
    AreaMapManager& manager = *object.Add<AreaMapManager>();
    manager.Layers.emplace_back(object.Add<AreaMapLayer>());
    return manager;
}

}

const std::string& AreaMapContainer::AreaUnit::Assets() const
{
    // The manager is a component that can be destroyed before the container.
    if (!container.manager)
        throw std::out_of_range("The layers are gone");
    return container.manager->GetAssetsPath(unit.layer, unit.index);
}

std::shared_ptr<AreaMapContainer> AreaMapContainer::Init(AreaMapManager& manager, Vec3f position)
{
    return std::make_shared<AreaMapContainer>(manager, position);
}

void AreaMapContainer::Add(Vec3f position, Quat rotation, const AreaMapLayer& layer, std::string_view assets)
{
    edit = true;
    // An unknown layer or asset is not refused here but stored as -1; Assets throws for it later.
    const AreaInlineUnit unit{manager ? manager->GetLayerIndex(layer) : -1, layer.GetIndex(assets), position,
                              rotation};
    // The test for a real position comes first, so a bad one never reaches the map. If the place
    // is taken, try_emplace leaves the unit there as it was.
    if (!IsPlace(position) || !units.try_emplace(position, *this, unit).second)
        throw std::logic_error("A unit needs a position of its own");
}

bool AreaMapContainer::Remove(Vec3f position)
{
    edit = true;
    return units.erase(position) > 0;
}

const std::optional<std::string>& AreaMapContainer::Encode()
{
    // Reads the mark and clears it in one step, so a second call without an edit in between
    // returns the same bytes.
    if (!std::exchange(edit, false))
        return content;
    ValueArray rows;
    for (const auto& entry : units)
    {
        const auto& [layer, index, p, r] = entry.second.Inline();
        rows.push_back(ValueArray{layer, index, ValueArray{p.x, p.y, p.z}, ValueArray{r.x, r.y, r.z, r.w}});
    }
    // The caller gets a reference to the member, so a later Encode or Decode can change what it
    // sees.
    return content = MessagePack::Write(std::move(rows));
}

void AreaMapContainer::Decode(std::string_view bytes)
{
    const Result<Value> rows = MessagePack::Read(bytes);
    if (!rows)
        throw DataError(rows.ErrorText());
    // Rows go into a map of their own, which replaces the old one only after the last row has
    // passed; an exception on the way leaves units, bytes and mark untouched.
    Units read;
    for (const Value& row : rows->Items())
        if (const AreaInlineUnit unit = ReadAreaUnit(row);
            !IsPlace(unit.position) || !read.try_emplace(unit.position, *this, unit).second)
            throw DataError("A unit of the area has no position of its own");
    units = std::move(read);
    // Keeps the bytes as they came, so Encode returns exactly these until something is edited.
    content = std::string(bytes);
    edit = false;
}

void AreaMapContainer::AreaMap()
{
    AreaMapManager& manager = MakeDemoManager();
    AreaMapContainer first(manager, {});
    // The demo layer lists no assets, so "ccc" gets the index -1 and the log shows layer 0, asset
    // -1.
    first.Add({}, {}, *manager.Layers[0], "ccc");
    AreaMapContainer second(manager, {});
    second.Decode(*first.Encode());
    for (const auto& [position, unit] : first)
        Log::Info("{0}: layer {1}, asset {2}", position, unit.Inline().layer, unit.Inline().index);
    second.Remove({});
    manager.Object().Destroy();
}

void AreaMapContainer::AreaDemo()
{
    namespace Area = Corvane::Logic::AreaConnect;
    // The callbacks hold the container by shared pointer, which keeps it alive after this function
    // has returned.
    Area::Connect("1.0.0", [container = Init(MakeDemoManager())](bool) {
        Area::Join("home", nullptr);
        Area::Load({}, [container](const Value& stored) {
            // An area without stored bytes skips Decode and leaves the container empty.
            if (const auto bytes = stored.BytesView(); !bytes.empty())
                container->Decode({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
            Area::Edit({}, container->Encode().value_or(""));
        });
    });
}

}
