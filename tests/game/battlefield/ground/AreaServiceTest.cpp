/*
 * Compares the borders drawn around held areas with a plain search over all their cells, and
 * checks when and in which style the service draws them. Load hands the area files of a map to the
 * service directly, without rendering the terrain. ShowArea draws at once, whereas Join and Leave
 * only note a change that a later OnUpdate draws.
 */
#include "game/battlefield/ground/AreaService.h"

#include "game/battlefield/ground/AreaShow.h"
#include "tests/game/battlefield/LandTest.h"

#include <random>
#include <set>
#include <unordered_set>

using namespace Qel;

namespace {

class AreaServiceTest : public LandTest
{
protected:
    std::vector<Vec2i> Load(int map)
    {
        const GridTerrain& terrain = *MakeTerrain(map);
        areas->SetAreas(terrain.a1Resource.Get(), terrain.a2Resource.Get(), terrain.a3Resource.Get());
        return SitesOf(terrain);
    }

    const std::shared_ptr<AreaService> areas = AreaService::single();
};

// With sides of 0.5 the middles of the sides lie on a grid of 0.375 by 0.2165. Counting in whole
// steps removes rounding errors: the point (0.375, 0.2165) becomes {1, 1} and (0, 0.433) becomes
// {0, 2}.
std::pair<long, long> Rounded(Vec3f point)
{
    return {std::lround(point.x / 0.375f), std::lround(point.z / 0.2165f)};
}

}

TEST_F(AreaServiceTest, LoopsHoldExactlyTheSidesWithHeldLandOnOneSide)
{
    std::mt19937 random(7);
    const auto account = MakeAccount(1, 1);
    int holes = 0;
    for (int map = 1; map <= 12; map++)
    {
        const std::vector<Vec2i> sites = Load(map);
        for (const unsigned share : {2, 5, 9, 10})
        {
            // One site is given twice and one key lies far away, so repeated and unknown keys are
            // covered. A share of 2 takes about a fifth of the sites and 10 takes all.
            std::vector<Vec2i> keys = {sites[0], sites[0], {99, 99}};
            std::ranges::copy_if(sites, std::back_inserter(keys),
                                 [&](Vec2i) { return random() % 10 < share; });
            std::unordered_set<Vec2i> held;
            for (const auto& [site, cells] : areas->Areas())
                if (std::ranges::count(keys, site) > 0)
                    held.insert(cells.begin(), cells.end());
            // A side is known by its middle.
            std::multiset<std::pair<long, long>> wanted, drawn;
            for (const Vec2i cell : held)
                for (const Vec2i beside : HexCube::BaseRange(cell))
                    if (!held.contains(beside))
                        wanted.insert(Rounded((HexShape::Centre(cell) + HexShape::Centre(beside)) / 2));

            areas->ShowArea(*account, keys);
            for (const AreaShow::Loop& loop : areas->GetShow(*account)->Loops())
            {
                float turn = 0;
                for (size_t i = 0; i < loop.points.size(); i++)
                {
                    const Vec3f from = loop.points[i], to = loop.points[(i + 1) % loop.points.size()];
                    ASSERT_NEAR(Distance(from, to), 0.5f, 0.001f);
                    drawn.insert(Rounded((from + to) / 2));
                    // Adds up to twice the signed area of the loop, so the sign tells which way it
                    // runs. The points (0, 0), (1, 0), (0, 1) in x and z give 1, an outer border;
                    // a hole runs the other way.
                    turn += from.x * to.z - from.z * to.x;
                }
                EXPECT_EQ(loop.isOut, turn > 0);
                holes += !loop.isOut;
            }
            ASSERT_EQ(drawn, wanted) << "map " << map;
        }
    }
    // Makes sure that the choices above really produced holes to check.
    EXPECT_GT(holes, 10);
}

TEST_F(AreaServiceTest, DrawsOneAccountAFrameInTheFormOfItsRelation)
{
    const std::vector<Vec2i> sites = Load(1);
    const auto own = MakeAccount(1, 1), enemy = MakeAccount(2, 2), ally = MakeAccount(3, 1);
    areas->Join(enemy, sites[1]);
    areas->Join(own, sites[0]);
    // The same site joins twice. This takes no frame of its own, but it is counted: the first
    // Leave below keeps the border and the second empties it.
    areas->Join(enemy, sites[1]);
    areas->Join(ally, sites[2]);
    areas->OnUpdate();
    EXPECT_FALSE(areas->GetShow(*own));
    areas->OnUpdate();
    areas->OnUpdate();
    const AreaShow& border = *areas->GetShow(*enemy);
    EXPECT_EQ(border.Style(), BorderStyle::Teeth);
    EXPECT_EQ(areas->GetShow(*own)->Style(), BorderStyle::Double);
    EXPECT_EQ(areas->GetShow(*ally)->Style(), BorderStyle::Beads);

    for (const bool isLast : {false, true})
    {
        areas->Leave(*enemy, sites[1]);
        areas->OnUpdate();
        EXPECT_EQ(border.Loops().empty(), isLast);
        EXPECT_EQ(border.GetColor(), RelationColors::enemy);
    }
}
