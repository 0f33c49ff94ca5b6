/*
 * Hashes what a painter is given into one number: BeginFrame starts anew, and each Draw mixes in
 * its data. Assets count by handle and version, not by their content, and drawing into a texture
 * is noted besides.
 */
#include "engine/view/FrameDigest.h"

#include "engine/view/DrawList.h"
#include "engine/view/art/Mesh.h"
#include "engine/view/art/RenderTexture.h"
#include "engine/view/scene/SceneView.h"

#include <string_view>

void FrameDigest::AddBytes(const void* bytes, size_t size)
{
    // The multiplication makes the order count. std::hash promises equal results only within one
    // run of the program, so digests of different runs can't be compared.
    digest = digest * 0x100000001b3 + std::hash<std::string_view>()({static_cast<const char*>(bytes), size});
}

void FrameDigest::Add(const auto&... values)
{
    (AddBytes(&values, sizeof values), ...);
}

void FrameDigest::AddList(const auto& values)
{
    // sizeof does not evaluate values[0], so the list may be empty.
    AddBytes(values.data(), values.size() * sizeof values[0]);
}

// By its handle, since a new asset may take the address of an old one.
void FrameDigest::AddAsset(const auto* asset)
{
    Add(asset ? asset->GetHandle() : Handle(), asset ? asset->Version() : 0);
}

void FrameDigest::BeginFrame(Vec2i size, Vec2f cameraScale, bool smooth)
{
    digest = 0;
    hasTargets = false;
    Add(size, cameraScale, smooth);
}

void FrameDigest::Draw(const SceneView& view)
{
    const Light& light = view.light;
    Add(view.lens.WorldToView(), view.lens.ViewToClip(), view.backdrop);
    Add(light.ambient, light.sun, light.direction, light.horizon, light.fadeStart, light.fadeEnd);
    AddAsset(view.target);
    hasTargets = hasTargets || view.target;
    AddList(view.sky);
    AddList(view.Instances());
    AddList(view.LooseVertices());
    for (const SceneView::Run& run : view.Runs())
    {
        const Material::Surface& surface = run.surface;
        // Single fields rather than the whole Run: its mesh pointer must go through AddAsset, and
        // padding could differ between equal frames.
        Add(run.part, run.first, run.count, surface.sourceBlend, surface.targetBlend, surface.writesDepth,
            surface.cutout, surface.testsDepth);
        AddAsset(run.mesh);
        AddAsset(surface.texture.Get());
    }
}

void FrameDigest::Draw(const DrawList& list, RenderTexture* target)
{
    AddAsset(target);
    hasTargets = hasTargets || target;
    AddList(list.Vertices());
    AddList(list.Indices());
    for (const DrawList::Batch& batch : list.Batches())
    {
        Add(batch.clip, batch.firstIndex, batch.indexCount);
        AddAsset(batch.texture);
    }
}
