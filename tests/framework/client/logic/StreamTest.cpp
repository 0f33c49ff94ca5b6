/*
 * Tests how values are written to a stream and read back in order, from single values up to whole
 * recorded frames. Writers collect the values and readers consume them, either directly from an
 * array or through MessagePack bytes. StreamQueue builds on both: it samples what is sent per
 * frame, writes the samples out and replays them on the other side. The last test covers the frame
 * differences kept by MessageInfo.
 */
#include "framework/client/logic/streams/StreamQueue.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/MessagePack.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/streams/MessageInfo.h"
#include "tests/support/TestAssets.h"

#include <gmock/gmock.h>

namespace Qel::Corvane::Logic {

namespace {

// Goes through real bytes rather than handing over the array, so the codec for T and the
// MessagePack form are tested together.
template <class T>
T Travel(const T& value)
{
    StreamWriter writer;
    writer.Serialize(value);
    std::string bytes;
    writer.Packet(bytes);
    return StreamReader(*MessagePack::Read(bytes)).ReceiveNext<T>();
}

void SetAccuracy(const std::string& places)
{
    // The assets exist only until this function returns, so the settings have to be loaded within
    // it.
    const TestAssets assets(
        {{"corvaneserversettings", AssetKind::Settings, R"({"PositionAccuracy": )" + places + "}"}});
    ASSERT_TRUE(ConnectManager::LoadSettings(""));
}

}

TEST(Stream, CarriesValuesInOrder)
{
    StreamWriter writer(3);
    writer.Serialize(5);
    writer.Serialize("text");
    writer.Serialize(1.5f);
    const Log::Capture log;
    writer.Serialize(true);
    EXPECT_EQ(log.Count("StreamWriter max is 3"), 1);

    StreamReader reader(writer.ToArray());
    EXPECT_EQ(reader.ReceiveNext<int32_t>(), 5);
    EXPECT_EQ(reader.PeekNext().TextView(), "text");
    EXPECT_EQ(reader.ReceiveNext<std::string>(), "text");
    float number = 0;
    EXPECT_TRUE(reader.DeSerialize(number));
    // At the end DeSerialize reports false and leaves the number alone, whereas ReceiveNext
    // throws.
    EXPECT_FALSE(reader.DeSerialize(number));
    EXPECT_EQ(number, 1.5f);
    EXPECT_THROW(reader.ReceiveNext(), DataError);
}

TEST(Stream, TakesItsWritersFromAPool)
{
    const StreamWriter* first = nullptr;
    {
        const auto writer = StreamWriter::Get(StreamWriter::largeLength);
        writer->Serialize(1);
        const auto held = writer.Share();
        first = held.Get();
    }
    // Both handles are gone here, so the pool hands out the same writer again, emptied of its
    // value.
    const auto again = StreamWriter::Get();
    EXPECT_EQ(again.Get(), first);
    EXPECT_EQ(again->Count(), 0);
}

TEST(Stream, HasCodecsForPlacesAndTurns)
{
    SetAccuracy("2");
    // The height is dropped, and halves go to the even neighbour: 12.5 hundredths become 12 and
    // 37.5 become 38. With no places, 2.5 becomes 2 and -3.5 becomes -4.
    const Vec3f place = Travel(Vec3f{0.125f, 5, 0.375f});
    EXPECT_TRUE(Identical(place, Vec3f{0.12f, 0, 0.38f}));
    EXPECT_THROW(PositionSerializeFormatter().Serialize({3e9f, 0, 0}), DataError);
    SetAccuracy("0");
    EXPECT_TRUE(Identical(Travel(Vec3f{2.5f, 1, -3.5f}), Vec3f{2, 0, -4}));

    EXPECT_TRUE(Identical(Travel(Vec2f{-1.5f, 7}), Vec2f{-1.5f, 7}));
    const Quat turn{0.1f, 0.2f, 0.3f, 0.9f};
    EXPECT_EQ(Travel(turn).w, turn.w);
    EXPECT_EQ(Travel(turn).z, turn.z);
    const Value bytes = QuaternionSerializeFormatter().Serialize(turn);
    // The bytes begin with w, not with x.
    EXPECT_EQ(std::memcmp(bytes.BytesView().data(), &turn.w, sizeof turn.w), 0);
    EXPECT_THROW(StreamReader(ValueArray{5}).ReceiveNext<Quat>(), DataError);
}

TEST(StreamQueue, SamplesFramesAndReplaysThem)
{
    Clock::SetStep(1.0 / 64);
    StreamQueue queue(8);
    for (int frame = 0; frame < 17; frame++)
    {
        Clock::BeginFrame();
        queue.SendNext(frame);
        queue.SendNext(-frame);
    }
    Clock::SetStep(0);
    StreamWriter writer;
    queue.Serialize(writer);
    // Three samples of two values each, then the values. At 64 frames a second, a rate of 8 takes
    // frames 0, 8 and 16.
    EXPECT_EQ(writer.ToArray().MaskedText(), "[3,2,0,0,8,-8,16,-16]");

    StreamQueue other(8);
    EXPECT_TRUE(other.ReceiveNext().IsNil());
    StreamReader reader(writer.ToArray());
    other.Deserialize(reader);
    std::vector<int> replayed;
    for (int i = 0; i < 9; i++)
        replayed.push_back(other.ReceiveNext().ToInt32());
    // When the samples run out, the last pair is repeated, as the seventh to ninth reads show.
    EXPECT_THAT(replayed, testing::ElementsAre(0, 0, 8, -8, 16, -16, 16, -16, 16));

    StreamReader lying(ValueArray{-2, -2, 1, 1, 1, 1});
    other.Deserialize(lying);
    EXPECT_FALSE(other.HasQueuedObjects());
    StreamReader endless(ValueArray(300, 1 << 20));
    EXPECT_THROW(other.Deserialize(endless), DataError);
}

TEST(MessageInfo, CountsFramesOverTheWrap)
{
    MessageInfo info;
    info.Update(1, 250, 100);
    info.Update(3, 3, 200);
    // The counter wraps after 255 values: from 250 to 3 is 3 + 255 - 250 = 8.
    EXPECT_EQ(info.Diff, 8);
    EXPECT_EQ(info.DiffLocal, 2);
    EXPECT_EQ(info.MinDiff, 8);
    EXPECT_EQ(info.PrevTime, 100);
}

}
