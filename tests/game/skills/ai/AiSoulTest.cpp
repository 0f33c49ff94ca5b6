/*
 * Checks how the tables behind a soul are read, written back, logged and refused. Rows are parsed
 * from text, and results are compared as packed bytes, so a difference in number type or length
 * shows too.
 */
#include "game/skills/ai/AiSoul.h"

#include "engine/base/Log.h"
#include "tests/support/Rows.h"

#include <gmock/gmock.h>

namespace Qel {

TEST(AiSoulTest, WritesBackWhatItReadAndLogsEachCommand)
{
    const Log::Capture log;
    AiSoul soul(Rows(
        "[[[[[8, 0, 0, []], [0, 7, 1, [[[1, 1, 3, 9, 2.5, 3.5, 2]], []]]], 6, 4, 2, [1]], [[], 0, 0, 0]]]"));
    // Halves go to the even neighbour: 2.5 comes back as 2 and 3.5 as 4. The fifth slot of the
    // first model, [1], is not written back.
    EXPECT_EQ(
        MessagePack::Write(soul.ToObject()),
        MessagePack::Write(
            Rows("[[[[[8, 0, 0, []], [0, 7, 1, [[[1, 1, 3, 9, 2, 4, 2]], []]]], 6, 4, 2], [[], 0, 0, 0]]]")));
    EXPECT_EQ(log.Count("ai command 0 7 1"), 1u);
    EXPECT_EQ(log.Count("ai prerequisite 1 ENEMY 3 9 2 4 Desc"), 1u);

    EXPECT_EQ(soul.model()->commands.at(1).index, 1);
    soul.ChangeModel(AiModelKey::Attack);
    EXPECT_EQ(soul.model()->scanRadius, 0);
    // The row holds two models, so this key finds none and the soul is left without a model
    // instead of keeping the previous one.
    soul.ChangeModel(AiModelKey::Escape);
    EXPECT_EQ(soul.model(), nullptr);
}

TEST(AiSoulTest, RefusesMissingSlotsAndWrongKinds)
{
    for (const char* row :
         {"[]", "[3]", "[null]", "[[null]]", "[[[[], 1, 2]]]", "[[[[[0, 0, 0, [[[1, 2]]]]], 1, 2, 3]]]"})
        EXPECT_THROW(AiSoul{Rows(row)}, DataError) << row;
}

TEST(AiSoulTest, ABehaviourReadsBothLayouts)
{
    const AiBehavior authored(Rows("[4, 2, 0, [[], []]]"));
    // Built from the first one's output, so it fails if only the authored layout can be read.
    const AiBehavior written(authored.ToObject());
    EXPECT_TRUE(written.status);
    EXPECT_EQ(written.prerequisites.size(), 2u);
}

}
