/*
 * Stores named assets at positions in an area and checks how they are written to MessagePack and
 * read back. The fixture puts a layer and its manager on one scene object; the container reaches
 * the names through them, and the stored rows hold indexes instead of names. Rejected input must
 * leave the container as it was.
 */
#include "engine/base/Log.h"
#include "engine/base/Result.h"
#include "engine/base/values/MessagePack.h"
#include "engine/tree/ObjectTree.h"
#include "game/terrain/TerrainContent.h"
#include "game/terrain/maps/AreaMapContainer.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

using namespace std::string_literals;

class AreaMapTest : public testing::Test
{
protected:
    AreaMapTest()
    {
        // A name that occurs twice is stored under its last index, so "oak" becomes 2.
        layer.Indexs = {"oak", "well", "oak"};
        manager.Layers.emplace_back(&layer);
    }
    ~AreaMapTest() override { ObjectTree::Get().EndScene(); }

    // The comma makes the registration run before the object is created. The members below depend
    // on this one and are initialised in the order written.
    SceneObject& object = *(TerrainContent::Register(), SceneObject::New("Area"));
    Qel::AreaMapLayer& layer = *object.Add<Qel::AreaMapLayer>();
    Qel::AreaMapManager& manager = *object.Add<Qel::AreaMapManager>();
    Qel::AreaMapContainer area{manager, {100, 0, 0}};
    // One row: layer 0, asset 2, the position {1, 0, -2} as three floats, and the rotation {0, 0,
    // 0, 1} as four. The suffix s keeps the zero bytes, which would end a plain C string.
    const std::string oneOak =
        "\x91\x94\x00\x02\x93\xca\x3f\x80\x00\x00\xca\x00\x00\x00\x00\xca\xc0\x00\x00\x00\x94"
        "\xca\x00\x00\x00\x00\xca\x00\x00\x00\x00\xca\x00\x00\x00\x00\xca\x3f\x80\x00\x00"s;
};

}

TEST_F(AreaMapTest, WritesAndReadsTheStoredForm)
{
    // A container that has held nothing encodes to no value at all, while one that has been
    // emptied encodes to an empty array.
    EXPECT_FALSE(area.Encode());
    area.Add({1, 0, -2}, {}, layer, "oak");
    EXPECT_THROW(area.Add({1, 0, -2}, {}, layer, "well"), std::logic_error);
    EXPECT_EQ(area.Encode(), oneOak);
    EXPECT_TRUE(area.Remove({1, 0, -2}));
    EXPECT_EQ(area.Encode(), "\x90");

    area.Decode(oneOak);
    EXPECT_EQ(area.begin()->second.Assets(), "oak");
    // The area starts at x = 100, so the stored 1 becomes 101 in the world.
    EXPECT_TRUE(Identical(area.begin()->second.World(), {101, 0, -2}));

    // An unknown name is accepted here and fails when the name is looked up.
    area.Add({}, {}, layer, "unknown");
    EXPECT_THROW(std::next(area.begin())->second.Assets(), std::out_of_range);
}

TEST_F(AreaMapTest, TheDemonstrationListsWhatItRead)
{
    const Log::Capture log;
    Qel::AreaMapContainer::AreaMap();
    EXPECT_EQ(log.Count("layer 0, asset -1"), 1u);
}

TEST_F(AreaMapTest, BadBytesChangeNothing)
{
    area.Add({7, 0, 7}, {}, layer, "well");
    const std::string before = *area.Encode();

    // A valid row. Each list below starts with one, so a reader that kept rows before checking the
    // rest would be noticed.
    const auto rowAt = [](float x) { return ValueArray{0, 0, ValueArray{x, 0, 0}, ValueArray{0, 0, 0, 1}}; };
    std::vector<std::string> bad = {MessagePack::Write(ValueArray{rowAt(1), rowAt(1)}),
                                    MessagePack::Write(ValueArray{rowAt(1), rowAt(NAN)}),
                                    MessagePack::Write(ValueArray{rowAt(1), "oak"})};
    // Every shorter beginning of a valid text, from the empty one up to one byte less than the
    // whole.
    for (size_t length = 0; length < oneOak.size(); length++)
        bad.push_back(oneOak.substr(0, length));
    for (const std::string& bytes : bad)
    {
        EXPECT_THROW(area.Decode(bytes), DataError);
        EXPECT_EQ(area.Encode(), before);
        area.Remove({});
        EXPECT_EQ(area.Encode(), before);
    }
}
