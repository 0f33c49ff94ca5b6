/*
 * Gives teams a fog that their units clear, and lays it over the picture. Units and teams enter
 * themselves in two lists while they are enabled. A volume looks up its team by number and asks
 * for its fog; the team then redraws the wanted fog from the units' shapes and moves its texture
 * towards it by a step that depends on the time passed. The volume draws that texture over the
 * window and plain colour round it.
 */
#include "engine/view/fog/FogOfWar.h"

#include "engine/base/Clock.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/scene/SceneView.h"

#include <algorithm>

namespace {

// Plain pointers that own nothing: OnDisable must take out what OnEnable put in, or Fog and Find
// would follow a pointer to an object that may be gone.
std::vector<FogOfWarUnit*> fogUnits;
std::vector<FogOfWarTeam*> fogTeams;

constexpr int fogQueue = 4000;

// The way back from WorldToFogPlane. The axis that the plane lacks becomes 0, so the fog lies
// through the world's origin.
Vec3f FromFogPlane(Vec2f point, FogPlane plane)
{
    return plane == FogPlane::XY   ? Vec3f{point.x, point.y, 0}
           : plane == FogPlane::YZ ? Vec3f{0, point.x, point.y}
                                   : Vec3f{point.x, 0, point.y};
}

}

const FieldTable& FogOfWarUnit::Fields()
{
    static const FieldTable table =
        FieldTable::Of<FogOfWarUnit>("FogOfWarUnit")
            .Add("team", &FogOfWarUnit::team, "The number of the team that it sees for")
            .Add("radius", &FogOfWarUnit::radius, "How far it sees")
            .Add("softEdge", &FogOfWarUnit::softEdge, "The part of the radius over which its sight fades")
            .Add("offset", &FogOfWarUnit::offset, "From the object to the middle of what it sees")
            .Add("absoluteOffset", &FogOfWarUnit::absoluteOffset, "The offset does not turn with the object")
            .Add("byCells", &FogOfWarUnit::byCells, "Its sight moves in whole pixels of the fog");
    return table;
}

FogShape FogOfWarUnit::Shape(FogPlane plane) const
{
    // Chosen so that an unturned object looks along (0, 1) on any of the planes, the direction
    // from which FogDrawInfo measures its angle.
    const Vec3f ahead = plane == FogPlane::XY ? Vec3f{0, 1, 0} : Vec3f{0, 0, 1};
    // The values follow the order of FogShape's members.
    return {Object().Position(),
            FogConversion::WorldToFogPlane(Object().Rotation() * ahead, plane),
            offset,
            absoluteOffset,
            {radius, radius},
            softEdge,
            byCells};
}

void FogOfWarUnit::OnEnable()
{
    fogUnits.push_back(this);
}

void FogOfWarUnit::OnDisable()
{
    std::erase(fogUnits, this);
}

const FieldTable& FogOfWarTeam::Fields()
{
    static const FieldTable table =
        FieldTable::Of<FogOfWarTeam>("FogOfWarTeam")
            .Add("team", &FogOfWarTeam::team, "Its number, by which units and the volume name it")
            .Add("resolution", &FogOfWarTeam::resolution, "Pixels of its fog")
            .Add("size", &FogOfWarTeam::size, "World units that they cover; beyond them nothing is seen")
            .Add("plane", &FogOfWarTeam::plane, "Where the fog lies: XY, YZ or XZ")
            .Add("fadeTime", &FogOfWarTeam::fadeTime, "Seconds in which fog comes and goes")
            .Add("openView", &FogOfWarTeam::openView, "The whole map is open to it")
            .Add("closeFog", &FogOfWarTeam::closeFog, "It has no fog")
            .Add("show", &FogOfWarTeam::show, "It sees what the units of any team see");
    return table;
}

FogOfWarTeam* FogOfWarTeam::Find(int32_t team)
{
    // If teams share a number, the one enabled first is found.
    const auto found = std::ranges::find(fogTeams, team, &FogOfWarTeam::team);
    return found == fogTeams.end() ? nullptr : *found;
}

// Runs once, at the first need. Later changes to resolution or size do not reach the map or the
// texture.
void FogOfWarTeam::Init()
{
    if (texture)
        return;
    // At least 2 pixels and a side of at least 1 keep the divisions by them sound. 128 pixels over
    // 64 units make 2 pixels a unit.
    const Vec2i pixels = {std::clamp(resolution.x, 2, 2048), std::clamp(resolution.y, 2, 2048)};
    const float side = std::max(size, 1.0f);
    // The last value marks the offset as changed, so the first Fog shows its result without a
    // fade.
    drawer.Initialise({pixels, side, newOffset, float(pixels.x) / side, plane, true});
    texture = std::make_unique<Texture>(pixels.x, pixels.y, TextureFormat::Alpha8);
}

void FogOfWarTeam::SetOffset(Vec2f p)
{
    Init();
    newOffset = p;
    // Also raises the update flag, which makes the next Fog skip the fade.
    drawer.UpdateOffset(p);
}

const FogDrawer& FogOfWarTeam::Drawer()
{
    Init();
    return drawer;
}

Texture& FogOfWarTeam::Fog()
{
    Init();
    const double now = Clock::GameTime();
    // After a move of the window the old pixels mean other places: there is nothing to fade from.
    const bool atOnce = drawer.IsUpdate() || fadeTime <= 0;
    // Several volumes may show one team in a frame; the fade must advance only once for them.
    if (now == drawnAt && !atOnce)
        return *texture;
    // How far a pixel may move. A frame of 0.02 with a fade of 0.4 gives 12 of 255, so a full
    // change takes 22 such frames. The least step of 1 keeps very short frames from standing
    // still. After a long time unshown the step is 255 and the fog is up to date at once.
    const int step = atOnce ? 255 : std::max(1, int(255 * Clamp01(float(now - drawnAt) / fadeTime)));
    drawnAt = now;

    drawer.Clear();
    for (const FogOfWarUnit* unit : fogUnits)
        if (show || unit->team == team)
            drawer.Draw(unit->Shape(plane));
    // Moves each shown value towards the wanted one without passing it: from 255 to 0 at step 12
    // gives 243 first.
    std::ranges::transform(
        texture->Pixels(), drawer.Values(), texture->Pixels().begin(),
        [step](int shown, int wanted) { return uint8_t(shown + std::clamp(wanted - shown, -step, step)); });
    texture->Apply();
    return *texture;
}

void FogOfWarTeam::OnEnable()
{
    fogTeams.push_back(this);
}

void FogOfWarTeam::OnDisable()
{
    std::erase(fogTeams, this);
}

const FieldTable& FogOfWarVolume::Fields()
{
    static const FieldTable table =
        FieldTable::Of<FogOfWarVolume>("FogOfWarVolume")
            .Add("team", &FogOfWarVolume::team, "The number of the team whose fog is shown")
            .Add("color", &FogOfWarVolume::color, "Of unseen land; its alpha is how much of it shows");
    return table;
}

void FogOfWarVolume::Show(SceneView& view)
{
    FogOfWarTeam* shown = FogOfWarTeam::Find(team);
    // Without a team, or with one whose fog is lifted, the picture stays as it is.
    if (!shown || !shown->HasFog())
        return;
    // Depth is neither tested nor written, so things that stand in front of the plane are shaded
    // too.
    Material::Surface surface = {.sourceBlend = 5,
                                 .targetBlend = 10,
                                 .writesDepth = false,
                                 .texture = &shown->Fog(),
                                 .testsDepth = false};
    const FogMap& map = shown->Drawer().Map();
    const uint32_t packed = PackColor(color);
    // The window's edges run through the middles of its outer pixels.
    const Vec2f span = {0.5f - 0.5f / float(map.resolution.x), 0.5f - 0.5f / float(map.resolution.y)};
    // Corners go round the window, and the index wraps so that the last side can ask for corner 4
    // and get corner 0. With 128 pixels the texture is read from 0.0039 to 0.9961, matching
    // WorldToFog.
    const auto corner = [&](int i, float reach) -> LooseVertex {
        constexpr Vec2f ways[] = {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}};
        const Vec2f way = ways[i % 4];
        return {FromFogPlane(map.offset + way * reach, map.plane),
                {0.5f + way.x * span.x, 0.5f + way.y * span.y},
                packed};
    };
    // The camera is no farther from the window's centre than the first two lengths together, so
    // adding its farthest sight takes the outer edge beyond all that it can see on the plane.
    const float inner = map.size / 2,
                outer = inner + Length(view.lens.position) + Length(map.offset) + view.lens.farthest;
    const LooseVertex window[] = {corner(0, inner), corner(1, inner), corner(2, inner), corner(3, inner)};
    view.AddQuads(window, surface, fogQueue);

    // Outside the window there are no pixels to read, so the colour alone covers it as unseen.
    surface.texture = nullptr;
    for (int i = 0; i < 4; i++)
    {
        // One side of the frame round the window. It shares its inner edge with the window and its
        // slanting ends with its neighbours, which leaves neither gap nor overlap.
        const LooseVertex beyond[] = {corner(i, inner), corner(i, outer), corner(i + 1, outer),
                                      corner(i + 1, inner)};
        view.AddQuads(beyond, surface, fogQueue);
    }
}
