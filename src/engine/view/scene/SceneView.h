#pragma once

#include "engine/view/art/Material.h"
#include "engine/view/art/Mesh.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/scene/SceneLight.h"

#include <array>
#include <span>
#include <unordered_map>
#include <vector>

// One thing among its equals: where it stands and the colours of its first four material slots.
struct MeshInstance
{
    std::array<float, 12> rows; // of the placement, without the last one
    std::array<uint32_t, 4> colors;
};

// A corner of what has no mesh: sprites and lines, in world units.
struct LooseVertex
{
    Vec3f position;
    Vec2f uv;
    uint32_t color;
};

// What one camera shows in one frame, as plain data. Equal meshes whose materials differ in colour alone are
// drawn together; what lets others shine through is sorted from far to near.
class SceneView
{
public:
    static constexpr int allParts = -1;

    Lens lens;
    Light light;
    Backdrop backdrop = Backdrop::Plain;
    std::vector<Color> sky;
    RenderTexture* target = nullptr;

    // Forgets what was added and takes over the lens.
    void Begin(const Lens& newLens);
    bool Sees(Vec3f centre, float radius) const;
    bool Sees(const Bounds& box) const;

    void Add(const Mesh& mesh, std::span<const Material* const> materials, const Mat4& place);
    // Corners in groups of four, each a quad.
    void AddQuads(std::span<const LooseVertex> corners, const Material::Surface& surface, int queue);
    void AddShadow(Vec3f ground, float radius);
    // Where the soft oval of something that stands there lies: it maps the unit circle in x and z.
    static Mat4 ShadowPlace(Vec3f ground, float radius);
    static constexpr Color shadowColor = FromHex(0x291A57, 0.42f);
    // Up to here the order comes from the queue alone, beyond it also from the distance. Shadows are drawn in
    // it.
    static constexpr int lastOpaqueQueue = 2500;

    // Consecutive instances, or quads when there is no mesh, that one call draws.
    struct Run
    {
        const Mesh* mesh = nullptr;
        int part = allParts;
        Material::Surface surface;
        uint32_t first = 0;
        uint32_t count = 0;
    };
    // Puts everything in drawing order; the lists below are complete only then.
    void Finish();
    const std::vector<Run>& Runs() const { return runs; }
    const std::vector<MeshInstance>& Instances() const { return instances; }
    const std::vector<LooseVertex>& LooseVertices() const { return loose; }

private:
    struct Group
    {
        const Mesh* mesh;
        int part;
        int queue;
        Material::Surface surface;
        uint32_t next; // group of the same mesh
        uint32_t turn; // in this frame: the order in which things were shown, not that of earlier frames
        std::vector<MeshInstance> members;
    };
    // Something that is sorted by itself: a member of a group, or a run of quads when there is no group.
    struct Single
    {
        int queue;
        float depth;
        uint32_t group;
        uint32_t member;
    };
    static constexpr uint32_t none = ~0u;

    void Add(const Mesh& mesh, int part, const Material& material, const MeshInstance& instance, float depth);
    uint32_t FindGroup(const Mesh& mesh, int part, const Material::Surface& surface, int queue);
    void Append(const Group& group, size_t firstMember, size_t count);

    Vec3f forward;
    std::array<Vec3f, 4> sides; // inward normals of the side planes, through the lens
    std::vector<Group> groups;
    std::unordered_map<const Mesh*, uint32_t> firstGroup;
    uint32_t lastGroup = none;
    uint32_t turns = 0;
    std::vector<Single> singles;
    std::vector<Run> looseRuns;
    std::vector<LooseVertex> loose;
    std::vector<Run> runs;
    std::vector<MeshInstance> instances;
};
