#include "engine/view/gl/GlFlat.h"

#include "engine/view/gl/GlBuffer.h"

GlFlat::GlFlat(GlCache& cache, GlPrograms& programs) : cache(cache), programs(programs)
{
    glGenVertexArrays(1, &array);
    glGenBuffers(1, &vertices);
    glGenBuffers(1, &indices);
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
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

const Material::Surface& GlFlat::Fading()
{
    static const Material::Surface surface{.sourceBlend = 5, .targetBlend = 10, .texture = {}};
    return surface;
}

void GlFlat::Draw(const DrawList& list, Vec2i size, const Material::Surface& surface)
{
    glBindVertexArray(array);
    Stream(GL_ARRAY_BUFFER, vertices, list.Vertices());
    Stream(GL_ELEMENT_ARRAY_BUFFER, indices, list.Indices());
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    SetBlend(surface);
    for (const DrawList::Batch& batch : list.Batches())
    {
        if (batch.indexCount == 0)
            continue;
        const GlProgram& program =
            programs.Use(batch.texture ? GlProgram::Kind::FlatImage : GlProgram::Kind::Flat);
        program.Set("pixels", Vec4f{float(size.x), float(size.y), 0, 0});
        if (batch.texture)
            glBindTexture(GL_TEXTURE_2D, cache.Get(batch.texture));
        const RectI clip = batch.clip;
        glScissor(clip.MinX(), clip.MinY(), clip.MaxX() - clip.MinX(), clip.MaxY() - clip.MinY());
        glDrawElements(GL_TRIANGLES, int(batch.indexCount), GL_UNSIGNED_INT,
                       Offset(size_t(batch.firstIndex) * 4));
    }
}
