#pragma once

#include "game/mapdata/grids/XYMap.h"
#include "game/objects/ground/TerrainBase.h"
#include "game/terrain/maps/MapFile.h"

class Template;

namespace Qel {
class BuildData;
}

// The ground of one map, on the template "Terrains/{map}". It builds the land from the map's files, and then
// turns the camera's zoom into the view level of the block streaming and, on a server's map, of the server's
// view.
class GridTerrain : public Qel::TerrainBase
{
public:
    // Must be Referable.
    class Notice
    {
    public:
        virtual ~Notice() = default;

        // The build starts; the map's extent in world units.
        virtual void TerrainInit(int32_t x, int32_t y) = 0;
        // In the second frame after the build.
        virtual void TerrainFinish() = 0;
        // The streaming has a new centre, at this x and z.
        virtual void TerrainUpdate(Vec2f center) = 0;
    };
    enum class TerrainStatus
    {
        None,
        Generate,
        Finish,
        Update
    };
    using NameMap = ::Framework::Scripts::MapData::XYMap<std::string>;

    static const FieldTable& Fields();

    // Without a server: the map session is never called.
    bool local = false;
    Ref<Qel::BuildData> data;
    Ref<TextAsset> dResource;
    Ref<TextAsset> bResource;
    Ref<TextAsset> iResource;
    Ref<TextAsset> rResource;
    Ref<TextAsset> aResource;
    Ref<TextAsset> a1Resource;
    Ref<TextAsset> a2Resource;
    Ref<TextAsset> a3Resource;
    Vec3f size = {1, 1, 1};
    uint8_t lastLevel = 0;
    std::vector<uint8_t> levels = {1};
    int32_t closeLevel = 8;

    // The name of the piece on each cell, centred; none before the build.
    std::shared_ptr<NameMap> blockMap;
    std::shared_ptr<NameMap> itemMap;

    void Set(Notice* n) { notice = n; }
    TerrainStatus Status() const { return status; }

    // Builds the map, with the server's view closed until OpenDataSync. A damaged file throws DataError with
    // its name before anything is placed.
    void Render();
    using TerrainBase::Create;
    void Create() override;

    // Follows the camera's zoom, one level a call.
    void UpdateProcess(float zoom);
    void ChangeLevel(uint8_t l) override;
    void UpdatePosition(Vec3f p) { UpdateCenter(p); }

    // The server's view alone.
    void OpenDataSync();
    void CloseDataSync();
    // The streaming too.
    void OpenSync();
    void CloseSync();

    void OnUpdate() override;

protected:
    void OnAddBlock(const Qel::Block& block) override;
    void OnRemoveBlock(const Qel::Block& block) override;
    void OnUpdateAfter(const Qel::Block& block) override;

private:
    void Place(std::span<const Qel::MapFile::Piece> pieces, std::span<const Ref<Template>> templates,
               NameMap& names);
    // These two do nothing on a local terrain.
    void AnnounceView(uint8_t viewLevel) const;
    void SetServerLevel(uint8_t viewLevel) const;

    Ref<Notice> notice;
    TerrainStatus status = TerrainStatus::None;
    uint8_t chosenLevel = 0;
    bool closeSync = false;
    bool closeDataSync = false;
};
