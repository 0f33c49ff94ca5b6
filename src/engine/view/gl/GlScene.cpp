/*
 * Draws a SceneView into the current framebuffer: first the bands of the sky, then its runs in
 * their given order. Draw streams all instances and loose corners once, and each run then points
 * into those buffers. UseFor picks the cheapest fitting program for a run and sets its texture,
 * depth and blending; DrawSolid or DrawQuads follows. The member ready remembers the last program,
 * so that the view's uniforms are set only when the program changes.
 */
#include "engine/view/gl/GlScene.h"

#include "engine/view/gl/GlBuffer.h"

#include <algorithm>
#include <utility>

namespace {

Vec4f AsVector(Color color)
{
    return {color.r, color.g, color.b, color.a};
}

Vec4f AsVector(Vec3f v)
{
    return {v.x, v.y, v.z, 0};
}

// Its vertices need neither a place, a tint nor light, so the shader of loose quads does, which is much
// cheaper.
bool IsReadyMade(const SceneView& view, const SceneView::Run& run)
{
    // One instance with the identity as its matrix and white in all its colours changes nothing
    // about the mesh.
    constexpr MeshInstance unchanged = {{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0}, {~0u, ~0u, ~0u, ~0u}};
    const MeshInstance& first = view.Instances()[run.first];
    return run.count == 1 && run.mesh->normals.empty() && first.rows == unchanged.rows &&
           first.colors == unchanged.colors;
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
    // The second number is the inverse length: a fade from 100 to 300 gives 0.005. An empty or
    // reversed range gives 0 instead of dividing by zero.
    program.Set("fade", Vec4f{light.fadeStart, fadeLength > 0 ? 1 / fadeLength : 0, 0, 0});
}

}

GlScene::GlScene(GlCache& cache, GlPrograms& programs, GlFlat& flat)
    : cache(cache), programs(programs), flat(flat)
{
    for (uint32_t* buffer : {&instances, &looseVertices, &quadIndices})
        glGenBuffers(1, buffer);
    glGenVertexArrays(1, &looseArray);
    glBindVertexArray(looseArray);
    glBindBuffer(GL_ARRAY_BUFFER, looseVertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, quadIndices);
    Attribute(0, 3, GL_FLOAT, sizeof(LooseVertex), offsetof(LooseVertex, position));
    Attribute(2, 4, GL_UNSIGNED_BYTE, sizeof(LooseVertex), offsetof(LooseVertex, color));
    Attribute(3, 2, GL_FLOAT, sizeof(LooseVertex), offsetof(LooseVertex, uv));
    // Both settings hold for the whole context: triangles that run clockwise face the viewer, and
    // a surface drawn later at equal depth still shows.
    glFrontFace(GL_CW);
    glDepthFunc(GL_LEQUAL);
}

GlScene::~GlScene()
{
    for (const uint32_t* buffer : {&instances, &looseVertices, &quadIndices})
        glDeleteBuffers(1, buffer);
    glDeleteVertexArrays(1, &looseArray);
}

void GlScene::UseFor(const SceneView& view, const SceneView::Run& run)
{
    const Material::Surface& surface = run.surface;
    const Texture* texture = surface.texture.Get();
    const bool premultiplied = surface.sourceBlend == 1 && surface.targetBlend == 10;
    const bool painted = surface.cutout || premultiplied;
    const bool placed = run.mesh && !IsReadyMade(view, run);
    // A placed mesh gets one colour for each triangle only when the light has no fade.
    const bool faceted =
        run.mesh && run.mesh->IsFaceted() && (!placed || view.light.fadeEnd <= view.light.fadeStart);
    using enum GlProgram::Kind;
    // Painted comes before texture and texture before faceted, so a faceted mesh with a texture is
    // drawn with the image program. Painted programs run without a texture too, as the cache then
    // gives its white pixel.
    const GlProgram& program = programs.Use(painted   ? (placed ? PaintedSolid : PaintedLoose)
                                            : texture ? (placed ? ImageSolid : ImageLoose)
                                            : faceted ? (placed ? FacetedSolid : FacetedLoose)
                                                      : (placed ? Solid : Loose));
    if (std::exchange(ready, &program) != &program)
        SetView(program, view);
    if (painted || texture)
        glBindTexture(GL_TEXTURE_2D, cache.Get(texture));
    if (painted)
    {
        // Set for each run, because runs that share a painted program may differ in both.
        program.Set("cutout", surface.cutout ? 0.5f : 0.0f);
        program.Set("premultiplied", premultiplied ? 1.0f : 0.0f);
    }
    // With the test off OpenGL writes no depth either, whatever the mask says.
    if (surface.testsDepth)
        glEnable(GL_DEPTH_TEST);
    else
        glDisable(GL_DEPTH_TEST);
    glDepthMask(surface.writesDepth);
    SetBlend(surface);
}

void GlScene::Draw(const SceneView& view)
{
    // A sky of one colour needs no bands: the painter has already cleared the ground to it.
    if (view.backdrop == Backdrop::Sky && view.sky.size() > 1)
        DrawBackdrop(view);
    Stream(GL_ARRAY_BUFFER, instances, view.Instances());
    // Programs still hold the uniforms of an earlier view, so the first run must set them anew.
    ready = nullptr;
    UploadQuads(view.LooseVertices());
    for (const SceneView::Run& run : view.Runs())
    {
        UseFor(view, run);
        if (run.mesh)
            DrawSolid(run);
        else
            DrawQuads(run.first, run.count);
    }
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    // A mask left off by the last run would keep the next glClear from clearing depth.
    glDepthMask(GL_TRUE);
}

void GlScene::UploadQuads(const std::vector<LooseVertex>& corners)
{
    Stream(GL_ARRAY_BUFFER, looseVertices, corners);
    const size_t quads = corners.size() / 4;
    // Each quad's indices follow the same pattern, so a longer buffer also serves shorter lists
    // and only growth needs an upload. Quad 1 gets 4, 5, 6, 6, 7, 4.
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

// Both numbers count quads. Each has 6 indices of 4 bytes, so quad 2 starts at byte 48.
void GlScene::DrawQuads(uint32_t first, uint32_t count)
{
    glDisable(GL_CULL_FACE);
    glBindVertexArray(looseArray);
    glDrawElements(GL_TRIANGLES, int(count * 6), GL_UNSIGNED_INT, Offset(size_t(first) * 24));
}

void GlScene::DrawSolid(const SceneView::Run& run)
{
    const GlMesh& mesh = cache.Get(*run.mesh);
    // What is seen through is mostly flat: both sides count.
    if (run.surface.targetBlend == 0)
        glEnable(GL_CULL_FACE);
    else
        glDisable(GL_CULL_FACE);
    glBindVertexArray(mesh.vertexArray);
    // Comes after cache.Get, since an upload there leaves the mesh's own buffer bound, and the
    // attributes below read from the one bound now.
    glBindBuffer(GL_ARRAY_BUFFER, instances);
    const size_t start = run.first * sizeof(MeshInstance);
    // Places 4 to 6 take the rows of the matrix and 7 to 10 the four colours. OpenGL 3.3 cannot
    // start at a later instance, so the pointers themselves start at the run's first and are set
    // again for each run.
    for (uint32_t i = 0; i < 7; i++)
    {
        const bool isRow = i < 3;
        const size_t offset = isRow ? i * 16 : offsetof(MeshInstance, colors) + (i - 3) * 4;
        glEnableVertexAttribArray(4 + i);
        glVertexAttribPointer(4 + i, 4, isRow ? GL_FLOAT : GL_UNSIGNED_BYTE, !isRow, sizeof(MeshInstance),
                              Offset(start + offset));
        glVertexAttribDivisor(4 + i, 1);
    }
    // With edges 0, 30 and 90, part 1 draws 60 indices from byte 120, and all parts together draw
    // 90 from 0.
    const size_t part = run.part == SceneView::allParts ? 0 : size_t(run.part);
    const uint32_t from = mesh.partEdges[part];
    const uint32_t to = run.part == SceneView::allParts ? mesh.partEdges.back() : mesh.partEdges[part + 1];
    glDrawElementsInstanced(GL_TRIANGLES, int(to - from), GL_UNSIGNED_INT, Offset(size_t(from) * 4),
                            int(run.count));
}

void GlScene::DrawBackdrop(const SceneView& view)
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
        // Bands run from the top at 1 down to the horizon: three colours and a horizon of 0.4 give
        // the heights 1, 0.7 and 0.4.
        const auto heightOf = [&](size_t step) { return 1 + (horizon - 1) * float(step) / float(steps); };
        if (horizon < 1)
            band(heightOf(i), heightOf(i + 1), view.sky[i], view.sky[i + 1]);
    }
    // The last colour fills everything below the horizon. With the horizon at the top or above it,
    // no band was made and this fills the whole view.
    band(std::min(horizon, 1.0f), 0, view.sky.back(), view.sky.back());
    flat.Draw(bands, {1, 1});
}
