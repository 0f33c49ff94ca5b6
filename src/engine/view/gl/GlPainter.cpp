#include "engine/view/gl/GlPainter.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <malloc.h>
#include <utility>

namespace {

constexpr int smoothSamples = 4;

const void* Offset(size_t bytes)
{
    return reinterpret_cast<const void*>(bytes);
}

template <class T>
void Stream(uint32_t kind, uint32_t buffer, const std::vector<T>& data)
{
    glBindBuffer(kind, buffer);
    glBufferData(kind, std::ptrdiff_t(data.size() * sizeof(T)), data.data(), GL_STREAM_DRAW);
}

uint32_t BlendFactor(int32_t factor)
{
    switch (factor)
    {
    case 0:
        return GL_ZERO;
    case 5:
        return GL_SRC_ALPHA;
    case 10:
        return GL_ONE_MINUS_SRC_ALPHA;
    default:
        return GL_ONE;
    }
}

void SetBlend(const Material::Surface& surface)
{
    if (surface.sourceBlend == 1 && surface.targetBlend == 0)
        glDisable(GL_BLEND);
    else
        glEnable(GL_BLEND);
    glBlendFuncSeparate(BlendFactor(surface.sourceBlend), BlendFactor(surface.targetBlend), GL_ONE,
                        GL_ONE_MINUS_SRC_ALPHA);
}

const Material::Surface& Fading()
{
    static const Material::Surface surface{.sourceBlend = 5, .targetBlend = 10, .texture = {}};
    return surface;
}

Picture Read(uint32_t framebuffer, Vec2i size)
{
    Picture picture{size.x, size.y, std::vector<uint32_t>(size_t(size.x) * size_t(size.y))};
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    return picture;
}

bool FindGpu()
{
    const std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return renderer.find("llvmpipe") == std::string_view::npos &&
           renderer.find("softpipe") == std::string_view::npos &&
           renderer.find("SwiftShader") == std::string_view::npos;
}

Vec4f AsVector(Color color)
{
    return {color.r, color.g, color.b, color.a};
}

Vec4f AsVector(Vec3f v)
{
    return {v.x, v.y, v.z, 0};
}

void SetView(const GlProgram& program, const SceneView& view)
{
    const Light& light = view.light;
    const float fadeLength = light.fadeEnd - light.fadeStart;
    program.Set("worldToClip", view.lens.ViewToClip() * view.lens.WorldToView());
    program.Set("eye", AsVector(view.lens.position));
    program.Set("ambient", AsVector(light.ambient));
    program.Set("sun", AsVector(light.sun));
    program.Set("toSun", AsVector(Normalised(light.direction)));
    program.Set("horizon", AsVector(light.horizon));
    program.Set("fade", Vec4f{light.fadeStart, fadeLength > 0 ? 1 / fadeLength : 0, 0, 0});
}

}

std::unique_ptr<Painter> MakeGlPainter()
{
    return std::make_unique<GlPainter>();
}

void GlPainter::Canvas::Resize(Vec2i newSize, int newSamples)
{
    if (newSize == size && newSamples == samples)
        return;
    Delete();
    size = newSize;
    samples = newSamples;
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    const auto attach = [this](uint32_t& buffer, uint32_t format, uint32_t place) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, size.x, size.y);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    attach(color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
}

void GlPainter::Canvas::Delete()
{
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteRenderbuffers(1, &color);
    glDeleteRenderbuffers(1, &depth);
}

GlPainter::GlPainter() : hasGpu(FindGpu())
{
    // A software driver takes and returns a large block for every instance. Left alone, the heap would grow
    // and shrink each time, which costs more than the drawing.
    mallopt(M_MMAP_THRESHOLD, 64 << 20);
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    mallopt(M_TOP_PAD, 16 << 20);

    for (uint32_t* buffer : {&instances, &looseVertices, &quadIndices, &flatVertices, &flatIndices})
        glGenBuffers(1, buffer);

    const auto attribute = [](uint32_t place, int count, uint32_t type, size_t stride, size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, int(stride), Offset(offset));
    };
    glGenVertexArrays(1, &looseArray);
    glBindVertexArray(looseArray);
    glBindBuffer(GL_ARRAY_BUFFER, looseVertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, quadIndices);
    attribute(0, 3, GL_FLOAT, sizeof(LooseVertex), offsetof(LooseVertex, position));
    attribute(2, 4, GL_UNSIGNED_BYTE, sizeof(LooseVertex), offsetof(LooseVertex, color));
    attribute(3, 2, GL_FLOAT, sizeof(LooseVertex), offsetof(LooseVertex, uv));

    glGenVertexArrays(1, &flatArray);
    glBindVertexArray(flatArray);
    glBindBuffer(GL_ARRAY_BUFFER, flatVertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, flatIndices);
    attribute(0, 2, GL_FLOAT, sizeof(FlatVertex), offsetof(FlatVertex, position));
    attribute(2, 4, GL_UNSIGNED_BYTE, sizeof(FlatVertex), offsetof(FlatVertex, color));
    attribute(3, 2, GL_FLOAT, sizeof(FlatVertex), offsetof(FlatVertex, uv));

    glFrontFace(GL_CW);
    glDepthFunc(GL_LEQUAL);
}

GlPainter::~GlPainter()
{
    picture.Delete();
    cameras.Delete();
    for (const uint32_t* buffer : {&instances, &looseVertices, &quadIndices, &flatVertices, &flatIndices})
        glDeleteBuffers(1, buffer);
    glDeleteVertexArrays(1, &looseArray);
    glDeleteVertexArrays(1, &flatArray);
}

void GlPainter::BeginFrame(Vec2i size, Vec2f cameraScale, bool smooth)
{
    cache.DropDead();
    const Vec2i reduced = {std::max(1, int(std::lround(float(size.x) * cameraScale.x))),
                           std::max(1, int(std::lround(float(size.y) * cameraScale.y)))};
    const bool scaled = reduced != size;
    apart = scaled || smooth;
    settled = !apart;
    picture.Resize(size, 0);
    // Samples can be gathered only into as many pixels.
    if (apart)
        cameras.Resize(reduced, scaled ? 0 : smoothSamples);

    glBindFramebuffer(GL_FRAMEBUFFER, apart ? cameras.framebuffer : picture.framebuffer);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void GlPainter::Settle()
{
    if (settled)
        return;
    settled = true;
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, cameras.framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, picture.framebuffer);
    glBlitFramebuffer(0, 0, cameras.size.x, cameras.size.y, 0, 0, picture.size.x, picture.size.y,
                      GL_COLOR_BUFFER_BIT, cameras.samples ? GL_NEAREST : GL_LINEAR);
}

void GlPainter::Draw(const SceneView& view)
{
    const Canvas& canvas = apart && !settled ? cameras : picture;
    const uint32_t framebuffer = view.target ? cache.GetTarget(*view.target).framebuffer : canvas.framebuffer;
    const Vec2i size = view.target ? Vec2i{view.target->Width(), view.target->Height()} : canvas.size;
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(0, 0, size.x, size.y);
    glDisable(GL_SCISSOR_TEST);

    glDepthMask(GL_TRUE);
    const Color ground = view.sky.empty() ? Color{0, 0, 0, 0} : view.sky.front();
    glClearColor(ground.r, ground.g, ground.b, ground.a);
    glClear(GL_DEPTH_BUFFER_BIT | (view.backdrop == Backdrop::None ? 0 : GL_COLOR_BUFFER_BIT));
    if (view.backdrop == Backdrop::Sky && view.sky.size() > 1)
        DrawBackdrop(view);
    DrawRuns(view, size);
}

void GlPainter::DrawBackdrop(const SceneView& view)
{
    const float horizon = view.lens.Horizon(view.light.fadeEnd);
    DrawList bands;
    bands.Use(nullptr, {0, 0, 1, 1});
    const auto band = [&bands](float top, float bottom, Color above, Color below) {
        const uint32_t high = PackColor(above), low = PackColor(below);
        bands.Quad(
            {{{0, bottom}, {}, low}, {{1, bottom}, {}, low}, {{1, top}, {}, high}, {{0, top}, {}, high}});
    };
    const size_t steps = view.sky.size() - 1;
    for (size_t i = 0; i < steps; i++)
    {
        const auto heightOf = [&](size_t step) { return 1 + (horizon - 1) * float(step) / float(steps); };
        if (horizon < 1)
            band(heightOf(i), heightOf(i + 1), view.sky[i], view.sky[i + 1]);
    }
    band(std::min(horizon, 1.0f), 0, view.sky.back(), view.sky.back());
    DrawFlat(bands, {1, 1}, Fading());
}

const GlProgram& GlPainter::Use(GlProgram::Kind kind)
{
    auto& program = programs[size_t(kind)];
    if (!program)
        program = std::make_unique<GlProgram>(kind);
    program->Use();
    return *program;
}

const GlProgram& GlPainter::UseFor(const SceneView& view, const SceneView::Run& run)
{
    const Material::Surface& surface = run.surface;
    const Texture* texture = surface.texture.Get();
    const bool premultiplied = surface.sourceBlend == 1 && surface.targetBlend == 10;
    const bool isPlain = !texture && !surface.cutout && !premultiplied;
    const GlProgram& program = Use(!run.mesh ? GlProgram::Kind::Loose
                                   : isPlain ? GlProgram::Kind::Solid
                                             : GlProgram::Kind::PaintedSolid);
    if (std::exchange(ready, &program) != &program)
        SetView(program, view);
    if (!isPlain || !run.mesh)
    {
        glBindTexture(GL_TEXTURE_2D, cache.Get(texture));
        program.Set("cutout", surface.cutout ? 0.5f : 0.0f);
        program.Set("premultiplied", premultiplied ? 1.0f : 0.0f);
    }
    glDepthMask(surface.writesDepth);
    SetBlend(surface);
    return program;
}

void GlPainter::DrawRuns(const SceneView& view, Vec2i size)
{
    Stream(GL_ARRAY_BUFFER, instances, view.Instances());
    ready = nullptr;
    glEnable(GL_DEPTH_TEST);
    const GlStamps::Runs crowds = DrawCrowds(view, size);
    UploadQuads(view.LooseVertices());
    for (const SceneView::Run& run : view.Runs())
    {
        if (std::ranges::find(crowds, &run) != crowds.end())
            continue;
        UseFor(view, run);
        if (run.mesh)
            DrawSolid(run);
        else
            DrawQuads(run.first, run.count);
    }
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_TRUE);
}

void GlPainter::UploadQuads(const std::vector<LooseVertex>& corners)
{
    Stream(GL_ARRAY_BUFFER, looseVertices, corners);
    const size_t quads = corners.size() / 4;
    if (quads <= quadCount)
        return;
    std::vector<uint32_t> order;
    for (uint32_t first = 0; first < quads * 4; first += 4)
        for (const uint32_t corner : {0, 1, 2, 2, 3, 0})
            order.push_back(first + corner);
    glBindVertexArray(looseArray);
    Stream(GL_ELEMENT_ARRAY_BUFFER, quadIndices, order);
    quadCount = quads;
}

void GlPainter::DrawQuads(uint32_t first, uint32_t count)
{
    glDisable(GL_CULL_FACE);
    glBindVertexArray(looseArray);
    glDrawElements(GL_TRIANGLES, int(count * 6), GL_UNSIGNED_INT, Offset(size_t(first) * 24));
}

GlStamps::Runs GlPainter::DrawCrowds(const SceneView& view, Vec2i size)
{
    const GlStamps::Runs crowds = hasGpu ? GlStamps::Runs() : GlStamps::FindCrowds(view);
    if (crowds.empty())
        return crowds;
    int target = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
    stamps.Compose(view, crowds, size,
                   [&](const SceneView::Run& run, uint32_t instance, const Mat4& worldToClip) {
                       UseFor(view, run).Set("worldToClip", worldToClip);
                       DrawSolid({run.mesh, run.part, run.surface, instance, 1});
                   });
    ready = nullptr;
    glBindFramebuffer(GL_FRAMEBUFFER, uint32_t(target));
    glViewport(0, 0, size.x, size.y);
    stamps.Show(view.lens);
    return crowds;
}

void GlPainter::DrawSolid(const SceneView::Run& run)
{
    const GlMesh& mesh = cache.Get(*run.mesh);
    // What is seen through is mostly flat: both sides count.
    if (run.surface.targetBlend == 0)
        glEnable(GL_CULL_FACE);
    else
        glDisable(GL_CULL_FACE);
    glBindVertexArray(mesh.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, instances);
    const size_t start = run.first * sizeof(MeshInstance);
    for (uint32_t i = 0; i < 7; i++)
    {
        const bool isRow = i < 3;
        const size_t offset = isRow ? i * 16 : offsetof(MeshInstance, colors) + (i - 3) * 4;
        glEnableVertexAttribArray(4 + i);
        glVertexAttribPointer(4 + i, 4, isRow ? GL_FLOAT : GL_UNSIGNED_BYTE, !isRow, sizeof(MeshInstance),
                              Offset(start + offset));
        glVertexAttribDivisor(4 + i, 1);
    }
    const size_t part = run.part == SceneView::allParts ? 0 : size_t(run.part);
    const uint32_t from = mesh.partEdges[part];
    const uint32_t to = run.part == SceneView::allParts ? mesh.partEdges.back() : mesh.partEdges[part + 1];
    glDrawElementsInstanced(GL_TRIANGLES, int(to - from), GL_UNSIGNED_INT, Offset(size_t(from) * 4),
                            int(run.count));
}

void GlPainter::Draw(const DrawList& list, RenderTexture* target)
{
    if (!target)
        Settle();
    const Vec2i size = target ? Vec2i{target->Width(), target->Height()} : picture.size;
    glBindFramebuffer(GL_FRAMEBUFFER, target ? cache.GetTarget(*target).framebuffer : picture.framebuffer);
    glViewport(0, 0, size.x, size.y);
    glEnable(GL_SCISSOR_TEST);
    DrawFlat(list, size, Fading());
    glDisable(GL_SCISSOR_TEST);
}

void GlPainter::DrawFlat(const DrawList& list, Vec2i size, const Material::Surface& surface)
{
    glBindVertexArray(flatArray);
    Stream(GL_ARRAY_BUFFER, flatVertices, list.Vertices());
    Stream(GL_ELEMENT_ARRAY_BUFFER, flatIndices, list.Indices());
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    SetBlend(surface);
    for (const DrawList::Batch& batch : list.Batches())
    {
        if (batch.indexCount == 0)
            continue;
        const GlProgram& program = Use(batch.texture ? GlProgram::Kind::FlatImage : GlProgram::Kind::Flat);
        program.Set("pixels", Vec4f{float(size.x), float(size.y), 0, 0});
        if (batch.texture)
            glBindTexture(GL_TEXTURE_2D, cache.Get(batch.texture));
        const RectI clip = batch.clip;
        glScissor(clip.MinX(), clip.MinY(), clip.MaxX() - clip.MinX(), clip.MaxY() - clip.MinY());
        glDrawElements(GL_TRIANGLES, int(batch.indexCount), GL_UNSIGNED_INT,
                       Offset(size_t(batch.firstIndex) * 4));
    }
}

void GlPainter::Copy(const Texture& from, RenderTexture& to, const Material* through)
{
    const uint32_t color = through ? through->PackedColor() : ~0u;
    const Vec2i size = {to.Width(), to.Height()};
    const float width = float(size.x), height = float(size.y);
    DrawList whole;
    whole.Use(&from, {0, 0, size.x, size.y});
    whole.Quad({{{0, 0}, {0, 0}, color},
                {{width, 0}, {1, 0}, color},
                {{width, height}, {1, 1}, color},
                {{0, height}, {0, 1}, color}});
    glBindFramebuffer(GL_FRAMEBUFFER, cache.GetTarget(to).framebuffer);
    glViewport(0, 0, size.x, size.y);
    DrawFlat(whole, size, through ? through->GetSurface() : Material::Surface());
}

void GlPainter::ReadBack(RenderTexture& texture)
{
    const Picture read = Read(cache.GetTarget(texture).framebuffer, {texture.Width(), texture.Height()});
    const auto* bytes = reinterpret_cast<const uint8_t*>(read.pixels.data());
    texture.Pixels().assign(bytes, bytes + read.pixels.size() * 4);
}

Picture GlPainter::ReadPicture()
{
    Settle();
    return Read(picture.framebuffer, picture.size);
}

void GlPainter::EndFrame(Vec2i windowSize)
{
    Settle();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, picture.size.x, picture.size.y, 0, 0, windowSize.x, windowSize.y,
                      GL_COLOR_BUFFER_BIT, picture.size == windowSize ? GL_NEAREST : GL_LINEAR);
}

void GlPainter::Finish()
{
    Settle();
    glFinish();
}
