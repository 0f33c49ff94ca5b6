#pragma once

#include "engine/view/gl/GlProgram.h"
#include "engine/view/scene/SceneView.h"

#include <array>
#include <functional>
#include <unordered_map>
#include <vector>

// Crowds for machines without a GPU. There a mesh of a hundred corners costs many times its few pixels, so
// each look of a small thing (its turn, size and colours) is drawn once and kept as a picture. The thousands
// are copied from these into one layer, which then goes into the scene at its depth.
class GlStamps
{
public:
    GlStamps();
    ~GlStamps();
    GlStamps(const GlStamps&) = delete;
    GlStamps& operator=(const GlStamps&) = delete;

    using Runs = std::vector<const SceneView::Run*>;
    // What is so many and so small that nobody sees the difference.
    static Runs FindCrowds(const SceneView& view);

    // Draws one instance of a run through the given matrix.
    using DrawOne =
        std::function<void(const SceneView::Run& run, uint32_t instance, const Mat4& worldToClip)>;
    // Fills the layer, which has the size of the picture.
    void Compose(const SceneView& view, const Runs& crowds, Vec2i size, const DrawOne& draw);
    // Puts it into the current framebuffer.
    void Show(const Lens& lens);

private:
    struct Look
    {
        Handle mesh; // another mesh may take the memory of a dead one
        uint32_t version;
        int32_t size; // in steps
        std::array<int8_t, 12> turn;
        std::array<uint32_t, 4> colors;

        friend bool operator==(const Look&, const Look&) = default;
    };
    struct LookHash
    {
        size_t operator()(const Look& look) const;
    };
    // Where it is clear, a pixel is 0; elsewhere its alpha is 255.
    struct Stamp
    {
        Vec2i corner; // from the pixel of the middle
        Vec2i size;
        std::vector<int32_t> pixels;

        // Takes what was drawn in a tile, without the clear edges.
        void CutOut(const int32_t* drawn);
    };
    struct Member
    {
        Stamp* stamp;
        Vec2i pixel;
        float depth;
    };
    struct Missing
    {
        Stamp* stamp;
        const SceneView::Run* run;
        uint32_t instance;
        Lens lens;
    };

    void ForgetWhenChanged(const SceneView& view);
    void FindMembers(const SceneView& view, const SceneView::Run& run);
    void MakeMissing(const DrawOne& draw);
    void Copy(const Member& member, int32_t nearness);

    uint32_t framebuffer = 0;
    uint32_t color = 0;
    uint32_t depth = 0;
    uint32_t layerTexture = 0;
    uint32_t noVertices = 0;
    GlProgram program{GlProgram::Kind::Layer};

    // What the stamps were made for.
    Vec3f forward;
    Light light;
    std::unordered_map<Look, Stamp, LookHash> stamps;

    std::vector<Member> members;
    std::vector<Missing> missing;
    // The layer: colours below, nearness in the highest byte; 0 where nobody is.
    std::vector<int32_t> layer;
    Vec2i layerSize;
    Vec2i textureSize;
    float nearest = 0;
    float farthest = 0;
};
