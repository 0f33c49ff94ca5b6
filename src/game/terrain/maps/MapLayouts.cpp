/*
 * Builds two kinds of random layout from the outlines of a group. Random2 fills a list of fixed
 * size: each later piece is dropped, then pulled corner to corner towards its nearest predecessor.
 * Random grows a tree by generations: GenerateMap adds children at a parent's corners, LinkMap
 * joins a new one to the piece that began waiting last, and CloseBlocks turns those left over.
 * Both call Switch before the first draw, since the group has no outlines to find until then.
 */
#include "engine/base/Log.h"
#include "game/terrain/maps/MapTools.h"

#include <algorithm>

namespace Qel::MapTools {

namespace {

void TurnAtRandom(MapIndex& piece, SeededRandom& random)
{
    piece.Angle = float(random.Next(360));
    piece.Rotation = AboutAxis(piece.Angle, {0, 1, 0});
}

// A block's corners were drawn over its parent's outline, which may have more of them.
int32_t OwnCorner(const MapUnit& unit, int32_t corner)
{
    // On a piece with three corners, a drawn 5 becomes 5 % 3 = 2.
    return unit.node.empty() ? 0 : corner % int32_t(unit.node.size());
}

Vec3f CornerOf(const MapUnit& unit, int32_t corner)
{
    return unit.node.empty() ? Vec3f{} : unit.node[size_t(OwnCorner(unit, corner))];
}

// Pieces that found no partner hang at any angle.
void CloseBlocks(const MapGroup& group, SeededRandom& random, std::span<MapIndex> pieces,
                 std::vector<MapBlock>& blocks)
{
    // The exchange empties the caller's list, so a piece is closed once and the next generation
    // starts with none waiting.
    for (const MapBlock& block : std::exchange(blocks, {}))
    {
        MapIndex& piece = pieces[size_t(block.index)];
        Transform(piece, block.parentLink, CornerOf(group.Find(piece.Index), block.linkIndex),
                  float(random.Next(360)));
    }
}

}

std::vector<MapIndex> Random2(MapGroup& group, int32_t number, SeededRandom& random)
{
    group.Switch();
    // The list has its full size from the start, so the references that GenerateMap2 holds into it
    // stay valid.
    std::vector<MapIndex> pieces(size_t(std::max(number, 0)));
    for (int32_t index = 0; index < number; index++)
        GenerateMap2(group, random, uint8_t(index % 4), pieces, index);
    return pieces;
}

void GenerateMap2(const MapGroup& group, SeededRandom& random, uint8_t quadrant, std::span<MapIndex> r,
                  int32_t index)
{
    MapIndex& piece = r[size_t(index)] = {};
    piece.Index = random.Next(group.Size());
    if (index > 0)
    {
        piece.Position.x =
            float(random.Next(100)) * (quadrant == Quadrant::RT || quadrant == Quadrant::RB ? -1 : 1);
        piece.Position.z =
            float(random.Next(100)) * (quadrant == Quadrant::LB || quadrant == Quadrant::RB ? -1 : 1);
    }
    TurnAtRandom(piece, random);
    for (const Vec3f corner : group.Find(piece.Index).node)
        piece.node.push_back(piece.Rotation * corner + piece.Position);
    if (index == 0)
        return;

    const MapIndex& nearest = FindLatest(r, index);
    for (int pulls = 0; pulls < 5 && !Collide(piece, nearest); pulls++)
    {
        // The step carries this piece's corner onto the other's: from (14, 0, 3) to (10, 0, 0) it
        // is (-4, 0, -3). Position and corners must move together, as the next pull measures from
        // both.
        const Vec3f way =
            FindLatestPoint(piece.Position, nearest.node) - FindLatestPoint(nearest.Position, piece.node);
        piece.Position = piece.Position + way;
        for (Vec3f& corner : piece.node)
            corner = corner + way;
    }
    Log::Info("P:{0}, R:{1}", piece.Position, piece.Angle);
}

std::vector<MapIndex> Random(MapGroup& group, int32_t number, SeededRandom& random)
{
    group.Switch();
    std::vector<MapIndex> pieces;
    std::vector<MapBlock> blocks;
    int32_t generationEnd = -1;
    // The sizes are signed because the cursor starts at -1; compared with an unsigned size it
    // would be huge, and the loop would not start.
    for (int32_t cursor = -1; cursor < std::ssize(pieces) && std::ssize(pieces) < number;)
    {
        GenerateMap(group, random, 15, pieces, cursor++, blocks, number);
        // Children are placed by their parent's angle, so waiting pieces must get theirs before
        // the cursor reaches them. With a root and four children the end is 5, and pieces 1 to 4
        // are expanded before the next close.
        if (cursor >= generationEnd)
        {
            CloseBlocks(group, random, pieces, blocks);
            generationEnd = int32_t(pieces.size());
        }
    }
    // The number can be reached in the middle of a generation, with pieces still waiting.
    CloseBlocks(group, random, pieces, blocks);
    return pieces;
}

int32_t GenerateMap(const MapGroup& group, SeededRandom& random, uint8_t quadrant, std::vector<MapIndex>& r,
                    int32_t index, std::vector<MapBlock>& canLinkList, int32_t number)
{
    const size_t before = r.size();
    if (index < 0)
    {
        r.emplace_back().Index = random.Next(group.Size());
        TurnAtRandom(r.back(), random);
    }
    const size_t parent = index < 0 ? before : size_t(index);
    // The outline belongs to the group, so this reference survives the growth of r. The parent
    // itself is looked up by index each time, as an append may move it.
    const MapUnit& unit = group.Find(r.at(parent).Index);
    const auto corners = int32_t(unit.node.size());
    for (int32_t j = 0; j < corners && std::ssize(r) < number; j++)
    {
        const Vec3f t = RotateRound(unit.node[size_t(j)], {}, {0, 1, 0}, r[parent].Angle);
        const uint8_t q = UpdateQuadrant(quadrant, t);
        if (q == 0 || std::ranges::count(r[parent].link, j) > 0)
            continue;
        r[parent].link.push_back(j);
        r.emplace_back().Index = random.Next(group.Size());
        if (!canLinkList.empty() && LinkMap(group, r, canLinkList.back(), r.back(), unit, q, t))
            canLinkList.pop_back();
        else
        {
            // Two statements fix the order of the draws, which C++ leaves open for arguments. If
            // both give the same corner, the distance is 0, no partner fits, and the piece waits
            // for CloseBlocks.
            const int32_t link = random.Next(corners);
            const int32_t source = random.Next(corners);
            canLinkList.push_back(MakeBlock(t, link, source, int32_t(r.size()) - 1,
                                            Distance(CornerOf(unit, link), CornerOf(unit, source))));
        }
        // A corner at (2, 0, 3) uses up LT and turns 15 into 14, so one call adds at most four
        // children.
        quadrant ^= q;
    }
    return int32_t(r.size() - before);
}

bool LinkMap(const MapGroup& group, std::span<MapIndex> r, const MapBlock& block, MapIndex& currentIndex,
             const MapUnit& currentUnit, uint8_t q, Vec3f tNode)
{
    const Link pair = CanLink(block, currentUnit);
    if (pair.distance <= 0)
        return false;

    MapIndex& waiting = r[size_t(block.index)];
    const MapUnit& unit = group.Find(waiting.Index);
    const Vec3f hook = CornerOf(unit, block.linkIndex);
    const Vec3f arm = CornerOf(unit, block.sourceIndex) - hook;
    // Each piece pivots on a fixed corner, so its second corner moves on a circle. Both angles
    // below aim at the point where the two circles cross.
    const Vec3f meeting = Insect(q, block.parentLink, Length(arm), tNode, pair.distance);
    Transform(waiting, block.parentLink, hook, Angle(block.parentLink, block.parentLink + arm, meeting));
    waiting.link.push_back(OwnCorner(unit, block.sourceIndex));

    const Vec3f ownHook = CornerOf(currentUnit, pair.link);
    const Vec3f ownArm = CornerOf(currentUnit, pair.target) - ownHook;
    Transform(currentIndex, tNode, ownHook, Angle(tNode, tNode + ownArm, meeting));
    currentIndex.link = {pair.link, pair.target};
    return true;
}

MapBlock MakeBlock(Vec3f tNode, int32_t linkIndex, int32_t sourceIndex, int32_t index, float distance)
{
    // A distance of 4 accepts corners more than 2 and less than 6 apart.
    return {index, tNode, linkIndex, sourceIndex, 0.5f * distance, 1.5f * distance};
}

}
