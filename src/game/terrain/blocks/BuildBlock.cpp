/*
 * Keeps the model on a painted cell in step with its neighbours. A refresh reads which neighbours
 * count, BlockPieces turns that into a piece, and Make finds its family in one table, destroys the
 * old model and creates the new one. That table also names the model and angle fields. The terrain
 * must be set before a block chooses by its neighbours, since it asks the terrain for them.
 * Dropping a cover or item can make a placeholder remove itself.
 */
#include "game/terrain/blocks/BuildBlock.h"

#include "engine/tree/templates/ObjectCopy.h"
#include "engine/tree/templates/Template.h"
#include "framework/core/hex/HexCube.h"
#include "game/terrain/blocks/BuildCover.h"
#include "game/terrain/blocks/BuildItem.h"
#include "game/terrain/blocks/BuildTerrain.h"

#include <algorithm>
#include <ranges>

namespace Qel {

namespace {

using MoreAngle = BuildBlock::MoreAngle;

// The pieces that share a model, in the order of BlockType.
struct PieceFamily
{
    std::string_view name;
    BlockType first;
    Ref<Template> BuildBlock::* model;
    float MoreAngle::* baseAngle = nullptr; // of a hex family
    std::array<float, 4> angles = {};       // of the others
};

// Entries must stay sorted by first piece, because FamilyOfPiece does a binary search. The members
// of a family must be consecutive in BlockType, as Make numbers them by subtraction.
constexpr PieceFamily pieceFamilies[] = {
    {"all", BlockType::All, &BuildBlock::all},
    {"center", BlockType::Center, &BuildBlock::center},
    {"wall", BlockType::WallTop, &BuildBlock::wall, nullptr, {0, 180, 270, 90}},
    {"outWall", BlockType::OutTopLeft, &BuildBlock::outWall, nullptr, {270, 0, 180, 90}},
    {"inWall", BlockType::InTopLeft, &BuildBlock::inWall, nullptr, {270, 0, 180, 90}},
    {"one", BlockType::One1, &BuildBlock::one, &MoreAngle::one},
    {"two", BlockType::Two1, &BuildBlock::two, &MoreAngle::two},
    {"three", BlockType::Three1, &BuildBlock::three, &MoreAngle::three},
    {"four", BlockType::Four1, &BuildBlock::four, &MoreAngle::four},
    {"five", BlockType::Five1, &BuildBlock::five, &MoreAngle::five},
    {"between", BlockType::Between1, &BuildBlock::between, &MoreAngle::between},
    {"betweenTwo", BlockType::BetweenTwo1, &BuildBlock::betweenTwo, &MoreAngle::betweenTwo},
    {"betweenThree", BlockType::BetweenThree1, &BuildBlock::betweenThree, &MoreAngle::betweenThree},
    {"betweenFour", BlockType::BetweenFour1, &BuildBlock::betweenFour, &MoreAngle::betweenFour},
    {"betweenLeft", BlockType::BetweenLeft1, &BuildBlock::betweenLeft, &MoreAngle::betweenLeft},
    {"betweenRight", BlockType::BetweenRight1, &BuildBlock::betweenRight, &MoreAngle::betweenRight},
    {"betweenCenter", BlockType::BetweenCenter1, &BuildBlock::betweenCenter, &MoreAngle::betweenCenter}};

const PieceFamily* FamilyOfPiece(BlockType piece)
{
    // None and values past the last piece have no family. Without this check, a piece below the
    // first entry would end up one place before the table.
    if (piece < BlockType::All || piece > BlockType::BetweenCenter3)
        return nullptr;
    // The search stops at the first family that begins after the piece, so the one before holds
    // it: WallTop stops at "outWall" and steps back to "wall".
    return std::ranges::upper_bound(pieceFamilies, piece, {}, &PieceFamily::first) - 1;
}

}

const FieldTable& MoreAngle::Fields()
{
    static const FieldTable table = [] {
        auto fields = FieldTable::Of<MoreAngle>("MoreAngle");
        for (const PieceFamily& family : pieceFamilies)
            if (family.baseAngle)
                fields.Add(family.name, family.baseAngle, "Degrees that this family's model is turned by");
        return fields;
    }();
    return table;
}

const FieldTable& BuildBlock::Fields()
{
    static const FieldTable table = [] {
        auto fields = FieldTable::Of<BuildBlock>("BuildBlock");
        fields.Base<TerrainMesh>()
            .Add("angle", &BuildBlock::angle, "Degrees added to every piece, and the step of \"rotate\"")
            .Add("size", &BuildBlock::size, "The scale of the piece")
            .Add("simple", &BuildBlock::simple, "Painting it changes no piece, its own or another")
            .Add("full", &BuildBlock::full, "It always shows \"center\"")
            .Add("edge", &BuildBlock::edge, "Neighbours count whatever their key")
            .Add("road", &BuildBlock::road, "It has the pieces of a road, and placeholders round it")
            .Add("empty", &BuildBlock::empty, "A placeholder, which only carries a cover and an item")
            .Add("rotate", &BuildBlock::rotate, "It turns at each refresh")
            .Add("allowCover", &BuildBlock::allowCover, "Covers and items may be put on it")
            .Add("freeLand", &BuildBlock::freeLand, "Servers get it as land that anyone may take and cross")
            .Add("auto", &BuildBlock::automatic, "Painting it fills the free cells round it too")
            .Add("moreAngle", &BuildBlock::moreAngle, "How the models of the hex families lie")
            .Add("localOffset", &BuildBlock::localOffset, "Its cell, when it is part of a template");
        for (const PieceFamily& family : pieceFamilies)
            fields.Add(family.name, family.model, "The model of this family of pieces; see BlockPieces.cpp");
        return fields;
    }();
    return table;
}

Vec2i BuildBlock::offset() const
{
    // A sub-terrain turns the local cell about its own (0, 0) first and shifts it second; the
    // other way round, the shift would be turned too.
    if (!parent->sub)
        return localOffset;
    return HexCube::AddOffset(parent->offset, HexCube::Rotate({}, localOffset, parent->angle));
}

bool BuildBlock::IsCenter() const
{
    // On squares, walls and corners are no centres, so allow() refuses covers on them unless the
    // block is simple or empty.
    return parent->hex || shown == BlockType::Center;
}

std::vector<Vec2i> BuildBlock::GetRange(bool hex, Vec2i p, int32_t d)
{
    if (hex)
        return HexCube::DistanceRing(p, d);
    std::vector<Vec2i> cells;
    for (const auto& side : BlockPieces::squareSides)
        cells.push_back(p + side.step);
    return cells;
}

BlockRange BuildBlock::GetRange(Vec2i p) const
{
    return parent->hex ? GetHexBlockRange(p) : GetBlockRange(p);
}

BlockRange BuildBlock::GetBlockRange(Vec2i p) const
{
    BlockRange range;
    for (const auto& [flag, step] : BlockPieces::squareSides)
        range.*flag = parent->IsCenterBlock(p + step, *this);
    return range;
}

BlockRange BuildBlock::GetHexBlockRange(Vec2i p) const
{
    BlockRange range;
    for (const auto& [flag, direction] : BlockPieces::hexSides)
    {
        const Vec2i cell = HexCube::GetPoint(p, direction);
        // HasBlock accepts placeholders too, so an edge block also joins to those.
        range.*flag = edge ? parent->HasBlock(cell) : parent->IsSameBlock(cell, *this);
    }
    return range;
}

Vec2i BuildBlock::GetHexDirection(HexDirectionRow direction) const
{
    return HexCube::GetPoint(localOffset, direction);
}

void BuildBlock::Refresh()
{
    // Done before the checks below, so simple and full blocks turn as well. The whole object
    // turns, so the turn survives a change of piece.
    if (rotate)
        Object().SetRotation(FromEuler({0, angle, 0}) * Object().Rotation());
    if (simple)
        return;
    if (full)
        Make(BlockType::Center);
    else if (parent->hex)
        MakeHex(localOffset);
    else
        Make(localOffset);
}

void BuildBlock::MakeHex(Vec2i p)
{
    using enum BlockPieces::Variant;
    // When no piece fits, the shown one is passed on and Make returns at once, leaving the model
    // alone. Edge wins over road if both are set.
    Make(BlockPieces::ForHex(GetHexBlockRange(p), edge ? Edge : road ? Road : Plain).value_or(shown));
}

void BuildBlock::Make(Vec2i p)
{
    Make(BlockPieces::ForSquare(GetBlockRange(p)).value_or(shown));
}

void BuildBlock::Make(BlockType piece)
{
    // A placeholder never gets a model, so its type stays None.
    if (empty || piece == shown)
        return;
    if (SceneObject* old = std::exchange(current, nullptr).Get())
        old->DestroyNow();
    shown = piece;
    const PieceFamily* family = FamilyOfPiece(piece);
    if (!family)
        return;
    // The number within the family, from 0. In a hex family with base angle 30, member 2 is turned
    // by 30 + 60 * 2 = 150 degrees; in the others, it reads angles[2], which is 270 for walls.
    // Create adds the block's own angle.
    const auto member = size_t(piece) - size_t(family->first);
    Create((this->*family->model).Get(),
           family->baseAngle ? moreAngle.*family->baseAngle + 60 * float(member) : family->angles[member]);
}

void BuildBlock::Create(const Template* model, float turn)
{
    // Without a model, the block leaves the list and the map, but its object is not destroyed
    // here.
    if (model)
    {
        current = Instantiate(model->Root(), &Object());
        current->SetLocalRotation(FromEuler({0, angle + turn, 0}));
        current->SetLocalScale(size);
    }
    else if (parent)
        parent->RemoveBlock(*this);
}

float BuildBlock::GetAngle() const
{
    return current ? ToEuler(current->Rotation()).y : 0;
}

std::string BuildBlock::GetName() const
{
    return current ? current->Name() : "";
}

void BuildBlock::UpdatePostion(Vec3f position)
{
    Object().SetPosition(position);
}

void BuildBlock::Select()
{
    UpdatePostion(Object().Position() + Vec3f{0, 1, 0});
}

void BuildBlock::Clear()
{
    // Clearing a cover or item calls back into SetCover or SetItem with null, which empties the
    // field here. An item also lets go of its other blocks.
    if (cover)
        cover->Clear();
    if (item)
        item->Clear();
    ClearSelf();
}

void BuildBlock::ClearSelf()
{
    Object().Destroy();
}

void BuildBlock::TryClear()
{
    if (!empty || cover || item)
        return;
    // It leaves the map and list while its terrain and cell can still be read; the object goes
    // last.
    parent->RemoveBlock(*this);
    ClearSelf();
}

void BuildBlock::SetCover(BuildCover* value)
{
    cover = value;
    TryClear();
}

void BuildBlock::SetItem(BuildItem* value)
{
    item = value;
    TryClear();
}

void BuildBlock::SetTerrain(BuildTerrain& terrain)
{
    parent = &terrain;
    // Item and cover are children of the terrain, not of the block, so they must be handed over
    // separately.
    for (Component* part : std::initializer_list<Component*>{this, item.Get(), cover.Get()})
        if (part)
            terrain.Adopt(*part);
}

int32_t BuildBlock::GetArea() const
{
    // The first positive area wins: item 0, cover 3 and block 1 give 3.
    if (item && item->area > 0)
        return item->area;
    return cover && cover->area > 0 ? cover->area : area;
}

}
