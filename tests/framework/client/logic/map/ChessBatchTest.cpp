/*
 * Feeds hand-built batches of map notices through ChessBatch and checks which listener calls come
 * out. Records are built as nested Values, packed into envelopes and written as MessagePack;
 * Raised decodes them, replays them into a Heard listener and returns its lines, so a test
 * compares plain text. One batch with every kind of notice serves both the order test and the fuzz
 * test.
 */
#include "framework/client/logic/map/ChessBatch.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "framework/client/logic/streams/Packed.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/client/network/frames/MessageReader.h"
#include "tests/support/Fuzz.h"

#include <gmock/gmock.h>

namespace Qel::Corvane::Logic {

namespace {

using testing::ElementsAre;

Value Of(auto... items)
{
    return ValueArray{Value(items)...};
}

const Value nil;
const Value here = SerializeInt::Int2Byte(3, -4);
const Value there = SerializeInt::Int2Byte(300, 5);
const Value event = Of(3, 7, Value::Bytes("x"), Of(here, there), true);
// Key 1 is reset twice, so the later list with "y" has to win, and the nil in it has to vanish.
// The entries for keys 2, 1 and 2 are out of order, so reading them must group them by key. The
// mixed types are meant too: 5 is read as text and "6" as a number.
const Value changes = Of(Of(Of(1, "new")), Of(Of(1, Of(Of(0, "x"))), Of(1, Of(Of(0, "y"), nil))),
                         Of(Of(2, 0, 1, "a"), Of(1, 0, 2, "b"), Of(2, 0, 3, "c")), Of(Of(0, true, 5)),
                         Of(Of(0, false, "6")), Of(Of(0, true, nil)), event);
const Value object = Of(
    2, "id",
    Of(7, here, Of(1, 2), Of(nil, Of(Of(4, "v"))), Of(nil, Of("a", 5)), Of(Of(8)), Of(Of(there, nil)), nil));

// The third item is the time: listeners hear 77 for a notice that carries it.
Value Envelope(int code, const Value& record)
{
    return Of(code, Packed::Write(record), 77);
}

struct Heard : ChessDataListener
{
    void OnMessage(const ReceiveMessage& m) override
    {
        lines.push_back(Format("message {0}", m.Message.Event));
    }
    void OnMoveData(const MoveData& m) override
    {
        lines.push_back(Format("move {0}>{1} at {2}", m.Position.x, m.Current.x, m.Time));
    }
    void OnUpdateData(const UpdateData& u) override
    {
        lines.push_back(Format("update {0} at {1}", u.Data.IsExist, u.Time));
        // It throws after noting the line, so a test can see both that the call came and that the
        // next notice still follows.
        if (u.Id.ToText() == "throws")
            throw std::runtime_error("the listener fails");
    }
    void OnDestroyData(const DestroyData& d) override
    {
        lines.push_back(Format("destroy {0}", d.Message.has_value()));
    }
    void OnCreateData(const ChessSingleData& c) override { lines.push_back(Format("create at {0}", c.Time)); }
    void OnSingleNode(const UpdateNode& n) override { lines.push_back(Format("node {0}", n.Id.y)); }

    std::vector<std::string> lines;
};

std::vector<std::string> Raised(const std::string& packed)
{
    Heard heard;
    ChessBatch(packed, [](std::string_view bytes) {
        return Network::MessageReader(0, bytes).ReadObject();
    }).Raise(heard);
    return heard.lines;
}

// Nine calls come of these ten entries. The nil entry and the creation without a record raise
// nothing, the creation without a third item has time 0, and kind 5 raises two creations from its
// list because the nil between them is passed over.
const std::string allKinds =
    MessagePack::Write(Of(Envelope(0, Of(1, "id", event)), Envelope(1, Of(7, 1, "id", nil, there, here)), nil,
                          Envelope(2, Of(7, 1, "id", changes, here)), Envelope(3, Of(7, 1, "id", here)),
                          Envelope(3, Of(7, 1, "id", here, event)), Of(4, Packed::Write(object)), Of(4, nil),
                          Envelope(5, Of(object, nil, object)), Envelope(6, Of(7, 1, here, changes))));

}

TEST(ChessData, ReadsItsListsWithTheirGaps)
{
    const ChessData data = ChessSingleData(object, 9).Data;
    EXPECT_EQ(data.Position, (Vec2i{3, -4}));
    EXPECT_EQ(data.Time, 9);
    EXPECT_THAT(data.ListId, ElementsAre(std::nullopt, testing::Optional(ElementsAre("a", "5"))));
    EXPECT_EQ(ExtendItem::ToArray(*data.Extends.at(1)).MaskedText(), R"([[4,"v"]])");

    const UpdatePublicData change(changes);
    EXPECT_EQ(change.ListId.at(0).Value, "5");
    EXPECT_EQ(change.ListNo.at(0).Value, 6);
    EXPECT_THAT(change.Message->ParseParamsToVector2(), ElementsAre(Vec2i{3, -4}, Vec2i{300, 5}));
    const auto totals = change.ParseExtend();
    ASSERT_THAT(totals, ElementsAre(testing::Key(1), testing::Key(2)));
    EXPECT_EQ(ExtendItem::ToArray(*totals[0].second.Reset).MaskedText(), R"([[0,"y"]])");
    EXPECT_FALSE(totals[1].second.Reset);
    EXPECT_EQ(totals[1].second.List.at(1).No, 3);
}

TEST(ChessBatch, RaisesEachKindOfNotice)
{
    EXPECT_THAT(Raised(allKinds),
                ElementsAre("message 7", "move 3>300 at 77", "update True at 77", "destroy False",
                            "destroy True", "create at 0", "create at 77", "create at 77", "node -4"));
}

TEST(ChessBatch, AMalformedNoticeCostsOnlyItself)
{
    const Value good = Envelope(3, Of(7, 1, "id", here));
    // The bad notice stands first, so "destroy False" appears only if reading goes on past it.
    // 70000 fails where 7 is accepted, so that number has a range. An update may lack its changes
    // but not its position, as the last check shows.
    for (const Value& bad :
         {Envelope(0, Of(1, "id", nil)), Envelope(0, Of(1, "id", Of(3, 7, nil, nil))),
          Envelope(2, Of(7, 1, "id", nil, nil)), Envelope(2, Of(7, 1, "id", Of(nil), here)),
          Envelope(3, Of(70000, 1, "id", here)), Envelope(4, Of(2, "id", nil)), Envelope(5, Of(Of(1))),
          Envelope(1, "text"), Of(2, Value::Bytes("\xc1")), Of(2, 5), Of(2), Value("text")})
    {
        const Log::Capture log;
        EXPECT_THAT(Raised(MessagePack::Write(Of(bad, good))), ElementsAre("destroy False"))
            << bad.MaskedText();
        EXPECT_FALSE(log.Lines().empty()) << bad.MaskedText();
    }
    // Kind 9 is unknown and raises nothing, while the update is heard before its listener throws.
    EXPECT_THAT(
        Raised(MessagePack::Write(Of(Envelope(9, object), Envelope(2, Of(7, 1, "throws", nil, here)), good))),
        ElementsAre("update False at 77", "destroy False"));
}

TEST(ChessBatch, SurvivesDamagedBytes)
{
    // Damaged notices write to the log, so the console is silenced for the run and must be turned
    // on again for the tests that follow.
    Log::SetConsole(false);
    Fuzz(allKinds, 3000, Raised);
    Log::SetConsole(true);
}

}
