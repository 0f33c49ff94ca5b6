#pragma once

#include "engine/run/Task.h"
#include "game/terrain/blocks/BuildData.h"
#include "game/terrain/blocks/BuildTerrain.h"
#include "game/terrain/maps/MapFiles.h"

class Material;

namespace Qel {

// The map in the editor, with its export and the tools that work on all of it.
class BuildGridTerrain : public BuildTerrain
{
public:
    static const FieldTable& Fields();

    std::string path;
    bool local = false;
    bool online = false;
    std::string mapNo;
    int32_t mapId = 0;
    int32_t blockX = 0;
    int32_t blockY = 0;
    Ref<BuildData> data;
    Ref<SceneObject> errBody;
    Ref<Template> errObj;
    Ref<Template> boundary;
    int32_t bx = 0;
    int32_t by = 0;
    Ref<Template> road;
    Ref<Template> resource;

    // The export, where it is `local`: writes all eight map files or none. Those of an earlier start stay
    // beside them, under a name that tells when they were written. A failure is logged and gives false, and
    // so does an empty map. The files hold no covers, areas or sub-terrains that were not merged.
    bool Save();
    // And where it is `online`. What goes wrong is logged too.
    Task<Result<int32_t>> Upload();
    // Without anything that the files have room for.
    bool IsEmpty() const;
    // Something has changed since the last export, or waits to be merged.
    bool HasNews() const { return Content() != exported || !subList.empty(); }
    // The ways over blocks with the key "Road" from a site to the next sites and dead ends.
    MapFile::CellLists FindPath(Vec2i start) const;
    // The marks that the last export has left on edges of areas. The files are right all the same.
    bool HasErr() const { return errBody && errBody->ChildCount() > 0; }
    void ClearErr();

    void MakeBoundary();
    // Lays the roads that the road map service knows for `mapNo`.
    void MakeRoad();
    // Turns the covers "road" and "resource" into blocks.
    void FixCover();
    void Full();
    // On all that is below the object.
    static void replaceMaterial(const SceneObject& object, const std::vector<Material*>& materials);

private:
    using Numbers = std::unordered_map<std::string, int32_t>;

    // The files leave out what is in sub-terrains.
    const BuildBlock* OwnBlock(Vec2i cell) const;
    bool IsRoad(Vec2i cell) const;
    bool IsSite(Vec2i cell) const;
    // These two throw DataError.
    MapFiles CollectFiles(const Numbers& pieces, const Numbers& items);
    void WriteFiles(const MapFiles& files);
    std::string PathOf(const std::string& name, std::string_view suffix) const;
    void DivideAreas(std::span<const Vec2i> sites, MapFiles& files);
    // All that was painted, also what the files leave out.
    std::string Content() const;
    Task<> FetchRoads();

    std::string exported;
    bool hasWritten = false;
};

}
