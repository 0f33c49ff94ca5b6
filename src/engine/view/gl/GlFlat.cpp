/*
 * Draws two-dimensional triangles, either a whole DrawList in batches or one image stretched over
 * the viewport. Both ways go through Prepare, which streams the corners and indices into one
 * shared vertex array and sets depth, culling and blending. The caller chooses the framebuffer and
 * viewport first, and the state set here stays behind afterwards.
 */
#include "engine/view/gl/GlFlat.h"

#include "engine/view/gl/GlBuffer.h"

#include <algorithm>

GlFlat::GlFlat(GlCache& cache, GlPrograms& programs) : cache(cache), programs(programs)
{
    glGenVertexArrays(1, &array);
    glGenBuffers(1, &vertices);
    glGenBuffers(1, &indices);
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    // Places match those of the meshes in GlCache; place 1, the normal, stays unused.
    Attribute(0, 2, GL_FLOAT, sizeof(FlatVertex), offsetof(FlatVertex, position));
    Attribute(2, 4, GL_UNSIGNED_BYTE, sizeof(FlatVertex), offsetof(FlatVertex, color));
    Attribute(3, 2, GL_FLOAT, sizeof(FlatVertex), offsetof(FlatVertex, uv));
}

GlFlat::~GlFlat()
{
    glDeleteVertexArrays(1, &array);
    glDeleteBuffers(1, &vertices);
    glDeleteBuffers(1, &indices);
}

void GlFlat::Prepare(const DrawList& list, const Material::Surface& surface)
{
    // The index buffer's binding belongs to the bound vertex array, so streaming before this line
    // would change the indices of whichever mesh was drawn last.
    glBindVertexArray(array);
    Stream(GL_ARRAY_BUFFER, vertices, list.Vertices());
    Stream(GL_ELEMENT_ARRAY_BUFFER, indices, list.Indices());
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    SetBlend(surface);
}

void GlFlat::Cover(const Texture& image, const Material& material)
{
    const uint32_t color = material.PackedColor();
    DrawList whole;
    whole.Use(&image, {0, 0, 1, 1});
    whole.Quad(
        {{{0, 0}, {0, 0}, color}, {{1, 0}, {1, 0}, color}, {{1, 1}, {1, 1}, color}, {{0, 1}, {0, 1}, color}});
    Prepare(whole, material.GetSurface());

    using enum GlProgram::Kind;
    // The pass is the index here, so this order has to follow ImagePass.
    constexpr GlProgram::Kind kinds[] = {FlatImage, Blur, CleanUp, Merge, Heat};
    const GlProgram& program = programs.Use(kinds[size_t(material.Pass())]);
    const float reach = std::max(material.GetFloat("_Radius"), material.GetFloat("_Size"));
    const Color cold = material.GetColor("_Color2");
    program.Set("pixels", Vec4f{1, 1, 0, 0});
    // Turns a reach in pixels into texture coordinates: 2 pixels of an image 256 wide are
    // 0.0078125.
    program.Set("reach", Vec4f{reach / float(image.Width()), reach / float(image.Height()), 0, 0});
    program.Set("cold", Vec4f{cold.r, cold.g, cold.b, cold.a});
    if (material.Pass() == ImagePass::Merge)
        for (int unit = 1; unit <= 3; unit++)
        {
            static const Texture clear(1, 1, TextureFormat::Rgba32);
            const std::string name = "_Tex" + std::to_string(unit);
            const Texture* layer = material.GetTexture(name);
            glActiveTexture(uint32_t(GL_TEXTURE0 + unit));
            glBindTexture(GL_TEXTURE_2D, cache.Get(layer ? layer : &clear));
            program.SetUnit(name.c_str(), unit);
        }
    // Other code binds textures without choosing a unit and counts on unit 0 being active.
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, cache.Get(&image));
    glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, nullptr);
}

void GlFlat::Draw(const DrawList& list, Vec2i size)
{
    Prepare(list, {.sourceBlend = 5, .targetBlend = 10, .texture = {}});
    for (const DrawList::Batch& batch : list.Batches())
    {
        if (batch.indexCount == 0)
            continue;
        const GlProgram& program =
            programs.Use(batch.texture ? GlProgram::Kind::FlatImage : GlProgram::Kind::Flat);
        // Each program keeps its own uniforms, so the size is set again for each batch, whose
        // program may differ from the last.
        program.Set("pixels", Vec4f{float(size.x), float(size.y), 0, 0});
        if (batch.texture)
            glBindTexture(GL_TEXTURE_2D, cache.Get(batch.texture));
        const RectI clip = batch.clip;
        // Scissors take a corner and a size: a clip from (10, 20) to (110, 70) becomes 10, 20,
        // 100, 50.
        glScissor(clip.MinX(), clip.MinY(), clip.MaxX() - clip.MinX(), clip.MaxY() - clip.MinY());
        glDrawElements(GL_TRIANGLES, int(batch.indexCount), GL_UNSIGNED_INT,
                       Offset(size_t(batch.firstIndex) * 4));
    }
}
