/*
 * Turns the bytes or text of an asset into a texture, sprite, material or mesh. Sprites and meshes
 * go through ReadRecord, which fills a struct from its field table, while materials walk their
 * keys by hand, since a property may have any name. AssetFile ties the parsed JSON to error
 * reports and to references, which load other assets in the middle of a read. Input that can't be
 * parsed gives an Error; a reference that isn't found is reported, and the asset is still made.
 */
#include "engine/base/Log.h"
#include "engine/base/json/JsonPlaces.h"
#include "engine/base/text/Format.h"
#include "engine/view/ViewContent.h"
#include "engine/view/art/Material.h"
#include "engine/view/art/MeshBuilder.h"
#include "engine/view/art/Picture.h"
#include "engine/view/art/Sprite.h"

#include <algorithm>
#include <cstring>

namespace {

// A JSON asset whose fields may name other assets.
class AssetFile : public FieldContext
{
public:
    // Parse is handed the address of places, so places has to stay declared ahead of file: members
    // are constructed in the order of their declaration.
    AssetFile(std::string_view name, std::string_view text) : name(name), file(Json::Parse(text, &places)) {}

    const Result<Json>& Get() const { return file; }

    void Report(const std::string& text) override { Log::Error("{0}: {1}", name, text); }
    int LineOf(const Json& holder, size_t index) override { return places.LineOf(holder, index); }
    Referable* Resolve(const Json& reference, const ReferenceKind& wanted) override
    {
        // A wanted type that is no asset kind ends like an asset that doesn't load: a report and
        // null.
        const auto kind = Assets::KindOf(wanted.type);
        Asset* asset = kind ? Assets::Load(reference.ToText(), *kind) : nullptr;
        if (!asset)
            ReportHere("refers to \"" + reference.ToText() + "\", which is not there");
        return asset;
    }

private:
    // Only a view, so the caller's name has to outlive this object.
    std::string_view name;
    JsonPlaces places;
    Result<Json> file;
};

template <class T>
Result<std::unique_ptr<T>> ReadRecord(std::string_view name, std::string_view text)
{
    AssetFile file(name, text);
    if (!file.Get())
        return Error{file.Get().ErrorText()};
    auto record = std::make_unique<T>();
    T::Fields().Read(record.get(), *file.Get(), file);
    return record;
}

// One building block of a mesh. Each shape that is filled in gets built, so one solid may be a box
// and a gable at once, sharing colour, placement and part.
struct Solid
{
    static const FieldTable& Fields();

    Vec4f prism;
    Vec3f box;
    Vec3f gable;
    std::vector<Vec3f> face;
    Color color;
    Vec3f at;
    Vec3f ring;
    float yaw = 0;
    Vec2f tilt;
    float scale = 1;
    Vec3f stretch = {1, 1, 1};
    int32_t part = 0;
};

struct Solids
{
    static const FieldTable& Fields();

    std::vector<Solid> solids;
    bool lit = true;
    float relief = 1;
};

const FieldTable& Solid::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Solid>("Solid")
            .Add("prism", &Solid::prism, "Sides, radius below, radius above (0 for a cone) and height")
            .Add("box", &Solid::box, "Width, height and depth")
            .Add("gable", &Solid::gable,
                 "Width, height and depth of a roof whose ridge runs from left to right")
            .Add("face", &Solid::face, "Corners of a flat face, clockwise as seen from its front")
            .Add("color", &Solid::color, "Of all its faces")
            .Add("at", &Solid::at, "Where the middle of its foot stands")
            .Add("ring", &Solid::ring,
                 "How many of it stand in a ring round that place, the ring's radius and the first one's "
                 "degrees")
            .Add("yaw", &Solid::yaw, "Degrees it is turned about the up axis")
            .Add("tilt", &Solid::tilt,
                 "Degrees it leans forward (towards z) and to the right, before it is turned")
            .Add("scale", &Solid::scale, "How much larger it is")
            .Add("stretch", &Solid::stretch, "The same for its own width, height and depth")
            .Add("part", &Solid::part, "The renderer's material it is drawn with, from 0");
    return table;
}

const FieldTable& Solids::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Solids>("Mesh")
            .Add("solids", &Solids::solids, "What the mesh is put together from")
            .Add("lit", &Solids::lit, "False: it shows its colours as they are, in any light and distance")
            .Add("relief", &Solids::relief,
                 "How far the light tells its sides apart: 1 fully, 0 as little as those of the flat ground");
    return table;
}

// Tilt counts a lean to the right as positive, which is a negative angle about z, hence the minus.
// Stretch and scale multiply: {1, 2, 1} at scale 3 gives {3, 6, 3}.
void BuildOne(MeshBuilder& builder, const Solid& solid, Vec3f at, float yaw)
{
    const Quat turn = FromEuler({solid.tilt.x, yaw, -solid.tilt.y});
    builder.Place(Placement(at, turn, solid.stretch * solid.scale)).Paint(solid.color);
    // Fewer than three sides make no prism. The number is cut to a whole one and capped: 6.9 gives
    // 6 sides, 100 gives 64.
    if (solid.prism.x >= 3)
        builder.Prism(std::min(int(solid.prism.x), 64), solid.prism.y, solid.prism.z, solid.prism.w);
    if (solid.box.x > 0)
        builder.Box(solid.box);
    if (solid.gable.x > 0)
        builder.Gable(solid.gable);
    if (solid.face.size() >= 3)
        builder.Face(solid.face);
}

// A ring of {4, 2, 90} puts copies at 90, 180, 270 and 360 degrees, each 2 away from the solid's
// place. The same angle is added to the yaw, so each copy turns its front outwards. With a count
// of 0 or less the solid stands once at its place, and radius and degrees are ignored.
void Build(MeshBuilder& builder, const Solid& solid)
{
    const int count = std::clamp(int(solid.ring.x), 0, 64);
    for (int i = 0; i < count; i++)
    {
        const float angle = solid.ring.z + 360 * float(i) / float(count);
        const Vec3f away = FromEuler({0, angle, 0}) * Vec3f{0, 0, solid.ring.y};
        BuildOne(builder, solid, solid.at + away, solid.yaw + angle);
    }
    if (count == 0)
        BuildOne(builder, solid, solid.at, solid.yaw);
}

}

const FieldTable& Sprite::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Sprite>("Sprite")
            .Add("texture", &Sprite::texture, "What it is a part of")
            .Add("corner", &Sprite::corner, "Pixels from the bottom left of the texture")
            .Add("size", &Sprite::size, "Pixels; the whole texture when it is left out")
            .Add("border", &Sprite::border, "Left, bottom, right and top pixels that keep their size")
            .Add("pivot", &Sprite::pivot, "Its own middle: 0 to 1 from the bottom left")
            .Add("pixelsPerUnit", &Sprite::pixelsPerUnit, "Pixels for a canvas or world unit");
    return table;
}

Result<std::unique_ptr<Asset>> ViewContent::ReadTexture(std::string_view name, std::string_view bytes)
{
    const auto picture = ReadPicture(bytes, name);
    if (!picture)
        return Error{picture.ErrorText()};
    auto texture = std::make_unique<Texture>(picture->width, picture->height, TextureFormat::Rgba32);
    // Both sides hold four bytes a pixel with the bottom row first, so nothing is flipped. The
    // length comes from the texture's buffer: 2 by 3 pixels are 24 bytes.
    std::memcpy(texture->Pixels().data(), picture->pixels.data(), texture->Pixels().size());
    texture->Apply();
    return std::unique_ptr<Asset>(std::move(texture));
}

Result<std::unique_ptr<Asset>> ViewContent::ReadSprite(std::string_view name, std::string_view text)
{
    auto sprite = ReadRecord<Sprite>(name, text);
    if (!sprite)
        return Error{sprite.ErrorText()};
    // Has to follow the read, which resolves the texture. A width of 0 counts as no size at all,
    // so a height given without a width is replaced too. Without a texture the size stays as it
    // was read.
    if (const Texture* texture = (*sprite)->texture.Get(); texture && (*sprite)->size.x == 0)
        (*sprite)->size = {float(texture->Width()), float(texture->Height())};
    return std::unique_ptr<Asset>(*std::move(sprite));
}

// Apart from blend, pass and queue, each key becomes a property under its own name, and its value
// decides the kind: a number is a float, text that ParseColor accepts is a colour, and what
// remains is taken for a texture reference.
Result<std::unique_ptr<Asset>> ViewContent::ReadMaterial(std::string_view name, std::string_view text)
{
    AssetFile file(name, text);
    if (!file.Get())
        return Error{file.Get().ErrorText()};
    const Json& values = *file.Get();
    auto material = std::make_unique<Material>();
    BlendMode blend = BlendMode::Opaque;
    ImagePass pass = ImagePass::Plain;
    for (size_t i = 0; i < values.Count() && values.IsObject(); i++)
    {
        const std::string& key = values.NameAt(i);
        const Json value = values.At(i);
        const FieldPlace place(file, "Material", key, values, i);
        // The order of these tests matters. _ZTest has to come before the number test, or it would
        // be stored as a float, and colours before textures, as both are written as text.
        if (key == "blend")
            FieldCodec<BlendMode>::Read(blend, value, file);
        else if (key == "pass")
            FieldCodec<ImagePass>::Read(pass, value, file);
        else if (key == "queue")
            continue;
        else if (key == "_ZTest")
            material->SetInt(key, value.ToInt());
        else if (value.IsNumber())
            material->SetFloat(key, value.ToFloat());
        else if (const auto color = ParseColor(value.ToText()))
            material->SetColor(key, *color);
        else
        {
            Ref<Texture> texture;
            FieldCodec<Ref<Texture>>::Read(texture, value, file);
            material->SetTexture(key, texture.Get());
        }
    }
    // These wait until the loop is over, so the order of keys in the file has no influence: the
    // queue is set after blend mode and pass.
    material->SetBlendMode(blend);
    material->SetPass(pass);
    if (values.Has("queue"))
        material->SetRenderQueue(values["queue"].ToInt());
    return std::unique_ptr<Asset>(std::move(material));
}

// Solids is local to this file, so other code gets at its table through here.
const FieldTable& ViewContent::MeshFields()
{
    return Solids::Fields();
}

Result<std::unique_ptr<Asset>> ViewContent::ReadMesh(std::string_view name, std::string_view text)
{
    auto list = ReadRecord<Solids>(name, text);
    if (!list)
        return Error{list.ErrorText()};
    std::vector<Solid>& solids = (*list)->solids;
    // Parts are only ever stepped forward below, so the solids must come by rising part. The
    // stable sort keeps the file's order within a part.
    std::ranges::stable_sort(solids, {}, &Solid::part);
    MeshBuilder builder;
    int part = 0;
    for (const Solid& solid : solids)
    {
        // Steps through unused parts as well, so that numbers keep matching the renderer's
        // materials: solids in parts 0 and 2 leave part 1 empty. Anything above 15 lands in part
        // 15, and a negative part in 0.
        for (; part < std::min(solid.part, 15); part++)
            builder.NextPart();
        Build(builder, solid);
    }
    auto mesh = builder.Build();
    // Blends towards straight up, the normal of flat ground. At relief 0.5 a sideways {1, 0, 0}
    // becomes {0.5, 0.5, 0}, about {0.71, 0.71, 0} once normalised.
    for (Vec3f& normal : mesh->normals)
        normal = Normalised(Lerp({0, 1, 0}, normal, (*list)->relief));
    // An unlit mesh carries no normals, so relief has no effect on it.
    if (!(*list)->lit)
    {
        mesh->normals.clear();
        mesh->Apply();
    }
    return std::unique_ptr<Asset>(std::move(mesh));
}
