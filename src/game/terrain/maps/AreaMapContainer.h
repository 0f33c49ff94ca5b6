#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/maths/Quat.h"
#include "game/terrain/maps/AreaMapManager.h"

#include <optional>

namespace Qel {

// What stands in one area of a persistent world, and the bytes in which the server keeps it. Main thread.
class AreaMapContainer
{
public:
    struct AreaInlineUnit
    {
        int32_t layer = 0;
        int32_t index = 0;
        Vec3f position; // from the area's origin
        Quat rotation;
    };

    class AreaUnit
    {
    public:
        AreaUnit(const AreaMapContainer& container, AreaInlineUnit unit) : container(container), unit(unit) {}

        Vec3f Position() const { return unit.position; }
        Quat Rotation() const { return unit.rotation; }
        const AreaInlineUnit& Inline() const { return unit; }
        Vec3f World() const { return container.Position + unit.position; }
        // Throws std::out_of_range for a layer or an asset that the manager does not know.
        const std::string& Assets() const;

    private:
        const AreaMapContainer& container;
        AreaInlineUnit unit;
    };

    static std::shared_ptr<AreaMapContainer> Init(AreaMapManager& manager, Vec3f position = {});
    AreaMapContainer(AreaMapManager& manager, Vec3f position) : Position(position), manager(&manager) {}
    AreaMapContainer(const AreaMapContainer&) = delete;

    // Throws std::logic_error for a position that is taken, or is no number.
    void Add(Vec3f position, Quat rotation, const AreaMapLayer& layer, std::string_view assets);
    bool Remove(Vec3f position);
    // None until it was changed or decoded.
    const std::optional<std::string>& Encode();
    // Throws DataError, and has then changed nothing.
    void Decode(std::string_view bytes);

    // Pairs of position and unit.
    auto begin() const { return units.begin(); }
    auto end() const { return units.end(); }

    // For developers: a round trip through the bytes, into the log, and one through the area "home".
    static void AreaMap();
    static void AreaDemo();

    Vec3f Position;

private:
    struct SamePlace
    {
        bool operator()(Vec3f a, Vec3f b) const { return Identical(a, b); }
    };
    using Units = OrderedMap<Vec3f, AreaUnit, std::hash<Vec3f>, SamePlace>;

    Ref<AreaMapManager> manager;
    Units units;
    std::optional<std::string> content;
    bool edit = false;
};

}
