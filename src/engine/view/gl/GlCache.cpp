/*
 * Keeps a GPU copy of each mesh and texture asked for and renews it once the original's version
 * has moved on. A request finds its entry by handle, compares versions, uploads on a difference
 * and then notes the handle and version. Plain textures and render targets share one map. DropDead
 * deletes the entries whose originals are gone. All of this, the destructor too, needs a current
 * OpenGL context.
 */
#include "engine/view/gl/GlCache.h"

#include "engine/view/gl/GlBuffer.h"

#include <algorithm>
#include <cstddef>

namespace {

struct Corner
{
    Vec3f position;
    int16_t normal[4]; // and the material slot
    uint32_t color;
    Vec2f uv;
};

// Generation 2 with slot 5 gives 0x200000005, so a slot used again under another generation gets
// an entry of its own.
uint64_t KeyOf(Handle handle)
{
    return uint64_t(handle.generation) << 32 | handle.slot;
}

std::vector<Corner> CornersOf(const Mesh& mesh)
{
    std::vector<Corner> corners(mesh.vertices.size());
    for (size_t i = 0; i < corners.size(); i++)
    {
        // Shorts from -32767 to 32767 stand for -1 to 1, since Attribute has them normalised; a
        // mesh without normals gets zeros.
        const Vec3f normal = (mesh.normals.empty() ? Vec3f() : mesh.normals[i]) * 32767;
        corners[i] = {mesh.vertices[i],
                      {int16_t(normal.x), int16_t(normal.y), int16_t(normal.z), 0},
                      mesh.colors.empty() ? ~0u : mesh.colors[i],
                      mesh.uv.empty() ? Vec2f() : mesh.uv[i]};
    }
    // partStarts leaves out the first part, whose corners keep slot 0. Part 1 gets 8192, about a
    // quarter once normalised; parts from 3 on share 24576, which still fits 16 bits. A corner
    // used by several parts keeps the slot of the last.
    for (size_t part = 1; part <= mesh.partStarts.size(); part++)
    {
        const size_t end = part < mesh.partStarts.size() ? mesh.partStarts[part] : mesh.indices.size();
        for (size_t i = mesh.partStarts[part - 1]; i < end; i++)
            corners[mesh.indices[i]].normal[3] = int16_t(std::min<size_t>(part, 3) * 8192);
    }
    return corners;
}

void Upload(GlMesh& to, const Mesh& mesh)
{
    if (to.vertexArray == 0)
    {
        glGenVertexArrays(1, &to.vertexArray);
        glGenBuffers(1, &to.vertices);
        glGenBuffers(1, &to.indices);
    }
    const std::vector<Corner> corners = CornersOf(mesh);
    // The vertex array records the attributes and the index buffer, so it has to be bound before
    // they are set.
    glBindVertexArray(to.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, to.vertices);
    glBufferData(GL_ARRAY_BUFFER, std::ptrdiff_t(corners.size() * sizeof(Corner)), corners.data(),
                 GL_STATIC_DRAW);
    Attribute(0, 3, GL_FLOAT, sizeof(Corner), offsetof(Corner, position));
    Attribute(1, 4, GL_SHORT, sizeof(Corner), offsetof(Corner, normal));
    Attribute(2, 4, GL_UNSIGNED_BYTE, sizeof(Corner), offsetof(Corner, color));
    Attribute(3, 2, GL_FLOAT, sizeof(Corner), offsetof(Corner, uv));
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, to.indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, std::ptrdiff_t(mesh.indices.size() * 4), mesh.indices.data(),
                 GL_STATIC_DRAW);
    to.partEdges = {0};
    to.partEdges.insert(to.partEdges.end(), mesh.partStarts.begin(), mesh.partStarts.end());
    to.partEdges.push_back(uint32_t(mesh.indices.size()));
}

void Renew(GlTexture& to, const Texture& texture, uint32_t changes)
{
    const size_t rowSize = size_t(texture.Width()) * (texture.Format() == TextureFormat::Alpha8 ? 1 : 4);
    const int height = texture.Height();
    const int present = int(std::min(texture.Pixels().size() / rowSize, size_t(height)));
    // Icons are shown at a quarter of their size and less.
    const bool scales = present == height && texture.Format() == TextureFormat::Rgba32;
    Texture::Rows rows = texture.LastChange();
    // LastChange tells of one version only, so a copy that is two behind is uploaded whole. So is
    // one with smaller versions, which must match the new pixels.
    if (to.id == 0 || changes > 1 || scales || rows.end - rows.first == height)
    {
        to.Upload({texture.Width(), height}, texture.Format(),
                  present == height ? texture.Pixels().data() : nullptr,
                  scales ? GlTexture::Smaller::All : GlTexture::Smaller::None);
        // A whole upload leaves no rows to do. With too few pixels it only made room, and the rows
        // that exist follow: 40 of 100 give rows 0 to 40.
        rows = {0, present == height ? 0 : present};
    }
    if (rows.end > rows.first)
        to.UploadRows(texture.Width(), rows, texture.Format(),
                      texture.Pixels().data() + size_t(rows.first) * rowSize);
}

}

void GlMesh::Delete() const
{
    glDeleteVertexArrays(1, &vertexArray);
    glDeleteBuffers(1, &vertices);
    glDeleteBuffers(1, &indices);
}

GlCache::GlCache()
{
    GlTexture texture;
    constexpr uint8_t pixel[] = {255, 255, 255, 255};
    texture.Upload({1, 1}, TextureFormat::Rgba32, pixel, GlTexture::Smaller::None);
    white = texture.id;
}

GlCache::~GlCache()
{
    for (const auto& [key, entry] : meshes)
        entry.value.Delete();
    for (const auto& [key, entry] : textures)
        entry.value.Delete();
    glDeleteTextures(1, &white);
}

const GlMesh& GlCache::Get(const Mesh& mesh)
{
    // A new entry has version 0, so the first upload relies on the mesh having another. The
    // returned reference holds until DropDead erases the entry, as this map does not move its
    // elements.
    auto& entry = meshes[KeyOf(mesh.GetHandle())];
    if (entry.version != mesh.Version())
    {
        Upload(entry.value, mesh);
        entry.handle = mesh.GetHandle();
        entry.version = mesh.Version();
    }
    return entry.value;
}

uint32_t GlCache::Get(const Texture* texture)
{
    if (!texture)
        return white;
    if (const auto* target = dynamic_cast<const RenderTexture*>(texture))
        return GetTarget(*target).id;
    auto& entry = textures[KeyOf(texture->GetHandle())];
    if (entry.version != texture->Version())
    {
        Renew(entry.value, *texture, texture->Version() - entry.version);
        entry.handle = texture->GetHandle();
        entry.version = texture->Version();
    }
    return entry.value.id;
}

const GlTexture& GlCache::GetTarget(const RenderTexture& texture)
{
    auto& entry = textures[KeyOf(texture.GetHandle())];
    if (entry.version != texture.Version())
    {
        // The zeros make a new target transparent black until something is drawn into it.
        const std::vector<uint8_t> clear(size_t(texture.Width()) * size_t(texture.Height()) * 4);
        // Drawing fills only the full size, so smaller versions would stay empty.
        entry.value.Upload({texture.Width(), texture.Height()}, TextureFormat::Rgba32, clear.data(),
                           GlTexture::Smaller::None);
        entry.value.MakeTarget(texture);
        entry.handle = texture.GetHandle();
        entry.version = texture.Version();
    }
    return entry.value;
}

void GlCache::DropDead()
{
    const auto drop = [](auto& entries) {
        std::erase_if(entries, [](const auto& item) {
            if (item.second.handle.IsAlive())
                return false;
            // GlMesh has no destructor, so erasing the entry alone would leave its buffers on the
            // GPU.
            item.second.value.Delete();
            return true;
        });
    };
    drop(meshes);
    drop(textures);
}
