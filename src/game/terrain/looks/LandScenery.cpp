/*
 * Turns lines of text into a Land and that into one mesh in two parts. OnCreate sizes the land by
 * the ground lines, lays the owners over it, and then builds sea and land before NextPart and the
 * borders after it, which decides the material each gets. Changing the fields later has no effect
 * on a mesh already built.
 */
#include "game/terrain/looks/LandScenery.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "game/terrain/looks/LandMesh.h"

#include <algorithm>

namespace {

Ground ToGround(char letter)
{
    switch (letter)
    {
    case '.':
        return Ground::Grass;
    case ',':
        return Ground::Meadow;
    case 'f':
        return Ground::Field;
    case 's':
        return Ground::Sand;
    case 'w':
        return Ground::Wood;
    case 'r':
        return Ground::Rock;
    // A space or an unknown letter is sea too, so gaps in the drawing need no letter of their own.
    default:
        return Ground::Sea;
    }
}

// Calls with cell and letter; the last line is row 0, the one nearest to the viewer.
template <class Call>
void ForEachLetter(const std::vector<std::string>& lines, const Land& land, Call call)
{
    for (size_t line = 0; line < lines.size(); line++)
        for (size_t column = 0; column < lines[line].size(); column++)
            if (const Vec2i cell = {int32_t(column), int32_t(lines.size() - 1 - line)};
                cell.x < land.Columns() && cell.y < land.Rows())
                call(cell, lines[line][column]);
}

}

const FieldTable& LandScenery::Fields()
{
    static const FieldTable table =
        FieldTable::Of<LandScenery>("LandScenery")
            .Add(
                "ground", &LandScenery::ground,
                "Lines from far to near, a letter a cell: . grass, , meadow, f field, s sand, w wood, r rock")
            .Add("owners", &LandScenery::owners, "The same lines with the seat of the cell's owner, 1 to 9")
            .Add("players", &LandScenery::players, "The colours of the seats, from 1")
            .Add("seed", &LandScenery::seed, "Another number, other trees")
            .Add("sea", &LandScenery::sea, "How far the open sea reaches; 0 for none");
    return table;
}

void LandScenery::OnCreate()
{
    // The longest line sets the width; cells that shorter lines leave out keep their default, sea.
    size_t columns = 0;
    for (const std::string& line : ground)
        columns = std::max(columns, line.size());
    Land land(int32_t(columns), int32_t(ground.size()));
    ForEachLetter(ground, land, [&](Vec2i cell, char letter) { land.SetGround(cell, ToGround(letter)); });
    ForEachLetter(owners, land, [&](Vec2i cell, char letter) {
        // Other letters leave the cell without an owner.
        if (letter >= '1' && letter <= '9')
            land.SetOwner(cell, uint8_t(letter - '0'));
    });

    MeshBuilder builder;
    if (sea > 0)
        AddSea(builder, sea);
    AddLand(builder, land, seed);
    builder.NextPart();
    AddBorders(builder, land, players);
    mesh = builder.Build();
    // The renderer only borrows the mesh; this component owns it. Without a renderer beside it
    // nothing is shown.
    if (MeshRenderer* renderer = Object().Find<MeshRenderer>())
        renderer->mesh = mesh.get();
}
