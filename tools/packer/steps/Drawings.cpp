/*
 * Turns a JSON sheet of flat drawings into one PNG texture and a sprite for each drawing.
 * SheetReader keeps the sheet and its drawings while Pack takes them through the steps:
 * ReadDrawing gives each its layers, size and border, Place gives each its corner, and Write fills
 * the layers into one picture and adds the assets. The order is fixed, since Write needs the
 * corners from Place, and Place needs sizes that have passed the check in Pack. Lengths are in
 * units until PixelsOf or Write multiplies them by the sheet's pixels.
 */
#include "engine/base/fields/FieldTable.h"
#include "engine/view/art/Picture.h"
#include "tools/packer/FileContext.h"
#include "tools/packer/PathData.h"
#include "tools/packer/Steps.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace {

// One colour of a drawing: a path, or a box with cut corners that stretches to any size.
struct Layer
{
    static const FieldTable& Fields();

    std::string path;
    Color color;
    float cut = 0;
    float pointed = 0;
    float edge = 0;
};

const FieldTable& Layer::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Layer>("Drawing")
            .Add("path", &Layer::path, "SVG path data of straight lines: M, L, H, V and Z")
            .Add("color", &Layer::color, "White unless it is said")
            .Add("cut", &Layer::cut, "A box whose corners are cut so high")
            .Add("pointed", &Layer::pointed, "A bar so high that ends in two points")
            .Add("edge", &Layer::edge, "Only the edge of the box or bar, so wide");
    return table;
}

struct Sheet
{
    static const FieldTable& Fields();

    Vec2f size = {24, 24};
    float pixels = 2;
    std::string greyFolder;
    // Kept as raw JSON, since an entry may take three forms, which ReadDrawing tells apart.
    Json drawings;
};

const FieldTable& Sheet::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Sheet>("Drawings")
            .Add("size", &Sheet::size, "Width and height that the paths are drawn on")
            .Add("pixels", &Sheet::pixels, "Of the picture for each unit of the paths")
            .Add("greyFolder", &Sheet::greyFolder, "If named, it gets a grey copy of each drawing")
            .Add("drawings", &Sheet::drawings, "By name: a path, a { Drawing }, or a list of them");
    return table;
}

// How things look that are out of reach.
Color Grey(Color color)
{
    constexpr Color dusk = {0.18f, 0.17f, 0.28f};
    const float light = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
    return {std::lerp(light, dusk.r, 0.48f), std::lerp(light, dusk.g, 0.48f), std::lerp(light, dusk.b, 0.48f),
            color.a};
}

// A drawing on its way to the sheet's texture.
struct Drawing
{
    std::string name;
    std::vector<Layer> layers;
    Vec2f size; // in units
    Vec2f border;
    Vec2i corner = {}; // in pixels from the top
};

class SheetReader : public FileContext
{
public:
    explicit SheetReader(SourceFile& file) : FileContext(file), file(file) {}

    void Pack()
    {
        const Json& json = Document();
        if (json.IsMissing())
            return;
        Sheet::Fields().Read(&sheet, json, *this);
        for (size_t i = 0; i < sheet.drawings.Count(); i++)
            ReadDrawing(sheet.drawings.NameAt(i), sheet.drawings.At(i));
        // Tested for every drawing, grey copies too, before Place and Write make a picture from
        // these sizes.
        const auto fits = [this](const Drawing& drawing) {
            const Vec2i size = PixelsOf(drawing);
            return std::min(size.x, size.y) > 0 && std::max(size.x, size.y) <= widest;
        };
        if (!std::ranges::all_of(drawings, fits))
            return file.Mistake("a drawing must have 1 to " + std::to_string(widest) + " pixels a side");
        const Vec2i size = Place();
        // Without drawings there is no width, and neither texture nor sprite is added.
        if (size.x > 0)
            Write(size);
    }

private:
    static constexpr int widest = 1024;

    void ReadDrawing(const std::string& name, const Json& json)
    {
        Drawing drawing = {.name = name, .layers = {}, .size = sheet.size, .border = {}};
        if (json.IsText())
            drawing.layers.push_back({.path = json.ToText(), .color = {}});
        else if (json.IsArray())
            FieldCodec<std::vector<Layer>>::Read(drawing.layers, json, *this);
        else
            Layer::Fields().Read(&drawing.layers.emplace_back(), json, *this);
        // A cut or pointed layer replaces the sheet's size for the whole drawing. If several
        // layers have corners, the last one decides size and border, and all layers are drawn at
        // that size.
        for (const Layer& layer : drawing.layers)
            if (const float cut = layer.pointed > 0 ? layer.pointed / 2 : layer.cut; cut > 0)
            {
                // Just large enough for its corners, and a little in between that stretches.
                const float side = std::ceil(cut * 0.5774f + layer.edge) + 1;
                // A box with cut 6 and no edge gets side = ceil(3.46) + 1 = 5, so border 5 by 7
                // and size 12 by 16. A bar with pointed 10 counts as cut 5: side 4, border 4 by 5,
                // size 10 by 10. The bar leaves nothing between its upper and lower border, so it
                // has room to stretch only in width.
                drawing.border = {side, layer.pointed > 0 ? cut : cut + layer.edge + 1};
                drawing.size = {side * 2 + 2, layer.pointed > 0 ? layer.pointed : drawing.border.y * 2 + 2};
            }
        drawings.push_back(drawing);
        if (sheet.greyFolder.empty())
            return;
        // The copy is a drawing of its own, with its own place in the texture. Its name puts the
        // folder between the file's name and the drawing's.
        drawing.name = sheet.greyFolder + "/" + name;
        for (Layer& layer : drawing.layers)
            layer.color = Grey(layer.color);
        drawings.push_back(std::move(drawing));
    }

    // Rounds up, so that a part of a pixel at the far edge still has room: 12.5 units at 1.5
    // pixels are 18.75, so 19.
    Vec2i PixelsOf(const Drawing& drawing) const
    {
        return {int(std::ceil(drawing.size.x * sheet.pixels)), int(std::ceil(drawing.size.y * sheet.pixels))};
    }

    // In rows. Places are multiples of 8 with room between, so that smaller versions of the texture keep the
    // drawings apart.
    Vec2i Place()
    {
        constexpr int step = 8;
        // Adds at least 2 pixels and rounds up to a multiple of 8: 46 becomes 48, but 47 and 48
        // become 56.
        const auto next = [](int length) { return (length + 2 + step - 1) / step * step; };
        Vec2i corner;
        Vec2i whole;
        int row = 0;
        for (Drawing& drawing : drawings)
        {
            const Vec2i size = {next(PixelsOf(drawing).x), next(PixelsOf(drawing).y)};
            // A drawing that would pass the right edge starts a new row below the tallest of the
            // current one. One of 1024 pixels takes 1032 with its room, so it goes past this width
            // even alone, and the texture grows to 1032.
            if (corner.x + size.x > widest)
            {
                corner = {0, corner.y + row};
                row = 0;
            }
            drawing.corner = corner;
            corner.x += size.x;
            row = std::max(row, size.y);
            whole = {std::max(whole.x, corner.x), corner.y + row};
        }
        return whole;
    }

    void Write(Vec2i size)
    {
        // White without alpha, so that what no layer covers stays clear.
        constexpr uint32_t clearWhite = 0xFFFFFF;
        Picture picture = {size.x, size.y, std::vector(size_t(size.x) * size_t(size.y), clearWhite)};
        for (const Drawing& drawing : drawings)
        {
            for (const Layer& layer : drawing.layers)
                Draw(picture, drawing, layer);
            const Vec2i pixels = PixelsOf(drawing);
            const Vec2f border = drawing.border * sheet.pixels;
            // Place counts rows from the top, a sprite from the bottom. A drawing 48 high at the
            // top of a texture 56 high gets 56 - 0 - 48 = 8 as its lower edge.
            const Json sprite = Json::Object({
                {"texture", file.Name()},
                {"corner", Json::Array({drawing.corner.x, size.y - drawing.corner.y - pixels.y})},
                {"size", Json::Array({pixels.x, pixels.y})},
                {"border", Json::Array({border.x, border.y, border.x, border.y})},
                {"pixelsPerUnit", sheet.pixels},
            });
            file.Add(AssetKind::Sprite, file.Name() + "/" + drawing.name, sprite.Write());
        }
        // Works on the finished picture, so it comes after the last layer and before the PNG is
        // written.
        SpreadColours(picture);
        file.Add(AssetKind::Texture, WritePng(picture));
    }

    // A path wins over the box that cut, pointed and edge describe. A mistake is noted with the
    // drawing's name and the layer is left out, while the other layers and drawings go on, so that
    // one run tells them all.
    void Draw(Picture& picture, const Drawing& drawing, const Layer& layer)
    {
        Result<Loops> loops =
            CutBox(drawing.size, layer.pointed > 0 ? layer.pointed / 2 : layer.cut, layer.edge);
        if (!layer.path.empty())
            loops = ReadPathData(layer.path);
        // Measured in units, before scaling. Points right on the edge are allowed.
        const auto isOutside = [&drawing](Vec2f point) {
            return std::min(point.x, point.y) < 0 || point.x > drawing.size.x || point.y > drawing.size.y;
        };
        if (loops && std::ranges::any_of(std::views::join(*loops), isOutside))
            file.Mistake(drawing.name + ": a point lies outside of the drawing");
        else if (loops)
            Fill(picture, *loops, drawing.corner, sheet.pixels, layer.color);
        else
            file.Mistake(drawing.name + ": " + loops.ErrorText());
    }

    SourceFile& file;
    Sheet sheet;
    std::vector<Drawing> drawings;
};

}

std::vector<const FieldTable*> DrawingTables()
{
    return {&Sheet::Fields(), &Layer::Fields()};
}

void PackDrawings(SourceFile& file)
{
    SheetReader(file).Pack();
}
