#pragma once

#include "engine/base/maths/Vectors.h"
#include "framework/core/interfaces/GameServices.h"

#include <deque>
#include <string>
#include <unordered_map>
#include <vector>

class AreaShow;
class TextAsset;

namespace Framework::Scripts::MapData {
template <class T>
class XYMap;
}

namespace Qel::MapData::Strategy {
class Account;
}

namespace Qel {

// Knows who holds which areas of the map and draws the border round each account's land. An area is named by
// the cell of its site. Changes are drawn in OnUpdate, one account a frame.
class AreaService : public SceneService<AreaService>
{
public:
    using Account = MapData::Strategy::Account;
    using BlockMap = ::Framework::Scripts::MapData::XYMap<std::string>;

    // The terrain's blocks; areas must lie within their grid.
    void SetMap(std::shared_ptr<const BlockMap> map) { blockMap = std::move(map); }
    // Throws DataError for a damaged file, and then changes nothing.
    void SetAreas(const TextAsset* a1, const TextAsset* a2, const TextAsset* a3);
    // The cells of each area, its site first.
    const std::unordered_map<Vec2i, std::vector<Vec2i>>& Areas() const { return a1Map; }

    // An area that was joined twice must be left twice.
    void Join(std::shared_ptr<const Account> account, Vec2i c);
    void Leave(const Account& account, Vec2i c);
    // Draws the border round these areas at once.
    void ShowArea(const Account& account, std::span<const Vec2i> cells);
    // None before the account's first drawing.
    AreaShow* GetShow(const Account& account) const;

    // The tables are usable from the start, and may be filled before a space registers the service.
    void OnInit() override {}
    void OnUpdate() override;

private:
    struct Holder
    {
        std::shared_ptr<const Account> account;
        std::vector<Vec2i> areas;
    };

    void Enqueue(const std::string& key);

    std::shared_ptr<const BlockMap> blockMap;
    std::unordered_map<Vec2i, std::vector<Vec2i>> a1Map;
    // By account key.
    std::unordered_map<std::string, Holder> holders;
    std::unordered_map<std::string, Ref<AreaShow>> uMap;
    std::deque<std::string> changeQueue;
};

}
