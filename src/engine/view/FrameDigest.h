#pragma once

#include "engine/view/Painter.h"

#include <cstdint>

// A painter that draws nothing, but sums up what it is given: two frames with the same digest look the same.
class FrameDigest final : public Painter
{
public:
    uint64_t Digest() const { return digest; }
    // What is drawn there may show only in the next frame.
    bool HasTargets() const { return hasTargets; }

    void BeginFrame(Vec2i size, Vec2f cameraScale, bool smooth) override;
    void Draw(const SceneView& view) override;
    void Draw(const DrawList& list, RenderTexture* target = nullptr) override;

private:
    // Only for types without padding.
    void Add(const auto&... values);
    void AddList(const auto& values);
    void AddBytes(const void* bytes, size_t size);
    void AddAsset(const auto* asset);

    uint64_t digest = 0;
    bool hasTargets = false;
};
