#pragma once

#include "engine/view/SceneView.h"

#include <array>
#include <functional>
#include <unordered_map>
#include <vector>

// Crowds for machines without a GPU. There a mesh of a hundred corners costs many times its few pixels, so
// each look of a small thing (its turn and colours) is drawn once as a picture, and the thousands are quads
// of them.
class GlStamps
{
public:
    ~GlStamps();

    // Draws one instance of the view through the given matrix.
    using DrawOne = std::function<void(const Mat4& worldToClip, uint32_t instance)>;

    // Whether these instances are so many and so small that nobody sees the difference.
    static bool Suits(const SceneView& view, const SceneView::Run& run);
    // A quad for each instance, with pictures made where they are missing. False when they look too different
    // to be worth it.
    bool MakeQuads(const SceneView& view, const SceneView::Run& run, const DrawOne& draw,
                   std::vector<LooseVertex>& quads);
    uint32_t Texture() const { return texture; }

private:
    struct Look
    {
        const Mesh* mesh;
        uint32_t version;
        std::array<int8_t, 12> turn;
        std::array<uint32_t, 4> colors;

        friend bool operator==(const Look&, const Look&) = default;
    };
    struct LookHash
    {
        size_t operator()(const Look& look) const;
    };

    struct Stamp
    {
        int number;
        // What it covers of its tile, -1 to 1 from the middle.
        Vec2f low;
        Vec2f high;
    };

    void Prepare(const SceneView& view, float radius);

    uint32_t framebuffer = 0;
    uint32_t texture = 0;
    uint32_t depth = 0;
    // What the pictures were made for.
    Vec3f forward;
    Light light;
    int tile = 0; // pixels a side
    std::unordered_map<Look, Stamp, LookHash> stamps;
};
