/*
 * Collects loops, a colour and a style, and turns them into one mesh when it is next drawn. The
 * setters store values and raise a flag, so that many calls between two frames cost one rebuild,
 * made in Show.
 */
#include "game/battlefield/ground/AreaShow.h"

#include "game/rules/battle/Global.h"

#include <utility>

const FieldTable& AreaShow::Fields()
{
    static const FieldTable table = FieldTable::Of<AreaShow>("AreaShow")
                                        .Base<Renderer>()
                                        .Add("green", &AreaShow::green, "The colour of the player's border")
                                        .Add("blue", &AreaShow::blue, "That of an ally's")
                                        .Add("red", &AreaShow::red, "That of an enemy's");
    return table;
}

void AreaShow::SetRelation(Relation r)
{
    if (r == Relation::None)
        return;
    style = r == Relation::Self      ? BorderStyle::Double
            : r == Relation::Partner ? BorderStyle::Beads
                                     : BorderStyle::Teeth;
    // The style above is stored without raising the flag; this call does that for both.
    ChangeColor(r == Relation::Self ? green : r == Relation::Partner ? blue : red);
}

void AreaShow::ChangeColor(Color c)
{
    color = c;
    changed = true;
}

void AreaShow::Clear()
{
    loops.clear();
    changed = true;
}

void AreaShow::AddList(std::vector<Vec3f> ps, bool isOut)
{
    loops.push_back({std::move(ps), isOut});
    changed = true;
}

void AreaShow::Show(SceneView& view)
{
    if (std::exchange(changed, false))
    {
        MeshBuilder builder;
        for (const Loop& loop : loops)
            AddBorderShade(builder, loop.points, color);
        // The shades form the first part and the lines the second, in the order of the two
        // materials below.
        builder.NextPart();
        for (const Loop& loop : loops)
            AddBorderLine(builder, loop.points, color, style);
        const auto mesh = builder.Build();
        // Unlit, so that the line has exactly the colour of its relation.
        mesh->normals.clear();
        const Material* const layers[] = {SharedMaterial(0), SharedMaterial(1)};
        // Named with its class, as this class's own Clear would empty the loops and raise the flag
        // again.
        MeshBatch::Clear();
        Add(*mesh, layers, Mat4());
    }
    MeshBatch::Show(view);
}
