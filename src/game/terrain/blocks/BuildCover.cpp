/*
 * Gives a block its road piece or strewn decorations, and ties the cover to that block. For a
 * road, the four straight neighbours select a shape and a number of quarter turns, and Make swaps
 * the model. Cover only remembers the block; Confirm, which needs that block, makes the block hold
 * the cover and puts it under the block's terrain. Reset undoes the hold, and Clear also leaves
 * the group and destroys the object.
 */
#include "game/terrain/blocks/BuildCover.h"

#include "engine/tree/templates/ObjectCopy.h"
#include "engine/tree/templates/Template.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildTerrain.h"

namespace Qel {

const FieldTable& BuildCover::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BuildCover>("BuildCover")
            .Base<TerrainMesh>()
            .Add("road", &BuildCover::road, "Its shape joins equal covers on the four straight neighbours")
            .Add("scatter", &BuildCover::scatter, "It strews decorations over its cell")
            .Add("isArea", &BuildCover::isArea, "The covers of one stroke form a group")
            .Add("scatterMin", &BuildCover::scatterMin, "The fewest decorations")
            .Add("scatterMax", &BuildCover::scatterMax, "One more than the most")
            .Add("scatterObjs", &BuildCover::scatterObjs,
                 "The decorations; of several the last is never drawn")
            .Add("four", &BuildCover::four, "A road's crossing")
            .Add("three", &BuildCover::three, "Its fork, open to the left, the right and the bottom")
            .Add("one", &BuildCover::one, "Its straight stretch, from left to right")
            .Add("two", &BuildCover::two, "Its bend, from the left to the bottom")
            .Add("zero", &BuildCover::zero, "Its end, open to the bottom");
    return table;
}

BlockRange BuildCover::GetPlaneRange(Vec2i p) const
{
    BlockRange range;
    // The first four entries of squareSides have to be the straight sides. The question goes to
    // the main terrain, so p must be one of its cells.
    for (const auto& [flag, step] : std::span(BlockPieces::squareSides).first(4))
        range.*flag = block->GetTerrain()->Main().HasSamePlane(p + step);
    return range;
}

void BuildCover::Refresh(Vec2i p)
{
    using enum CoverType;
    // By the bits top 8, bottom 4, left 2, right 1.
    constexpr std::pair<CoverType, int32_t> shapes[] = {
        {Zero, 0}, {Zero, 3}, {Zero, 1}, {One, 0},   {Zero, 0}, {Two, 3},   {Two, 0},   {Three, 0},
        {Zero, 2}, {Two, 2},  {Two, 1},  {Three, 2}, {One, 1},  {Three, 3}, {Three, 1}, {Four, 0}};
    const BlockRange range = GetPlaneRange(p);
    // Bottom and right give 4 + 1 = 5, which is {Two, 3}: the bend from left to bottom, turned by
    // 270 degrees. With no neighbour, index 0 gives an unturned end.
    const auto [shape, turns] = shapes[range.Top * 8 + range.Bottom * 4 + range.Left * 2 + range.Right];
    Make(shape, turns);
}

const Template* BuildCover::ModelOf(CoverType shape) const
{
    // The order must match CoverType, whose value is the index; None gives no model.
    const Template* models[] = {nullptr, four.Get(), three.Get(), one.Get(), two.Get(), zero.Get()};
    return size_t(shape) < std::size(models) ? models[size_t(shape)] : nullptr;
}

void BuildCover::Make(CoverType shape, int32_t quarterTurns)
{
    if (SceneObject* old = std::exchange(current, nullptr).Get())
        old->DestroyNow();
    shown = shape;
    const Template* model = ModelOf(shape);
    if (!model)
        return;
    current = Instantiate(model->Root(), &Object());
    current->SetLocalRotation(FromEuler({0, shape == CoverType::Four ? 0 : 90 * float(quarterTurns), 0}));
}

void BuildCover::Refresh()
{
    if (!scatter)
        return;
    // Backwards, because destroying a child at once would shift the ones after it.
    for (size_t i = Object().ChildCount(); i > 0; i--)
        Object().Child(i - 1)->DestroyNow();
    // An empty list gives a count of 0, so the loop never picks from it.
    const int32_t count = scatterObjs.empty() ? 0 : Random::Range(scatterMin, scatterMax);
    for (int32_t i = 0; i < count; i++)
    {
        const Template& decoration = *scatterObjs[size_t(Random::Range(0, int32_t(scatterObjs.size()) - 1))];
        SceneObject* made = Instantiate(decoration.Root(), &Object());
        made->SetLocalRotation(FromEuler({0, float(Random::Range(0, 360)), 0}));
        made->SetLocalPosition({Random::Range(-0.5f, 0.5f), 0, Random::Range(-0.5f, 0.5f)});
    }
}

void BuildCover::Cover(BuildBlock* on)
{
    block = on;
}

void BuildCover::Confirm()
{
    block->SetCover(this);
    block->GetTerrain()->Adopt(*this);
}

void BuildCover::Reset()
{
    // A tentative cover isn't held by its block yet, so the check keeps it from throwing out the
    // cover that already lies there.
    if (block && block->GetCover() == this)
        block->SetCover(nullptr);
}

void BuildCover::Clear()
{
    // It leaves the group's list before its object is destroyed, so the first cover keeps no entry
    // for it.
    if (parent)
        std::erase(parent->list, Ref<BuildCover>(this));
    Reset();
    Cancel();
}

void BuildCover::Cancel()
{
    Object().Destroy();
}

}
