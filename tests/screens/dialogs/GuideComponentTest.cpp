/*
 * Checks how the guide component counts badges, brings the daily ones back and walks through a
 * sequence of lines. Changes go in as page messages, clicks or direct calls, and the results are
 * read from the component's state. The badge test holds the component against a simple model of
 * its leaves, while the daily test moves the clock by hand.
 */
#include "tests/screens/dialogs/DialogsGame.h"

#include <random>

TEST(GuideComponent, EachParentIsTheSumOfItsChildren)
{
    PlayFresh([] {
        DialogsGame game;
        const auto& ids = GuideComponent::Message::Ids();
        // Only leaves are modelled. Their parents' numbers must follow from them: with a-b-1 at 2,
        // a-b-2 at 1 and a-d at 1, "a-b" is 3 and "a" is 4.
        std::map<std::string, int32_t> model = {
            {"a-b-1", 0}, {"a-b-2", 0}, {"a-c-1", 0}, {"a-d", 0}, {"e", 0}};
        // The fixed seed repeats the same steps in each run, so the step named by a failure can be
        // found again.
        std::mt19937 random(1);
        for (int step = 0; step < 300; step++)
        {
            auto& [key, count] = *std::next(model.begin(), long(random() % model.size()));
            const int32_t value = int32_t(random() % 4);
            switch (random() % 4)
            {
            case 0:
                game.Page().Send(ids.Add, key);
                count++;
                break;
            case 1:
                game.Page().Send(ids.Reduce, key);
                count = std::max(count - 1, 0);
                break;
            case 2:
                game.Page().Send(ids.Set, Json::Object({{"key", key}, {"value", value}}));
                // Setting zero is no way to clear a badge: a count of 3 stays 3, while a value of
                // 2 makes it 2.
                count = value != 0 ? value : count;
                break;
            default:
                game.Page().Send(ids.Clear, key);
                count = 0;
            }
            for (const std::string& badge : {std::string("a"), std::string("a-b"), std::string("a-c"), key})
            {
                int32_t sum = 0;
                for (const auto& [leaf, number] : model)
                    sum += leaf.starts_with(badge) ? number : 0;
                ASSERT_EQ(game.guide->State()["badge"][badge].ToInt(), sum) << badge << " at " << step;
            }
        }
        game.guide->State()["badge"].Clear();
        game.guide->AddBadge("message-friend-Bo+guest-1");
        EXPECT_EQ(game.guide->State()["badge"].Write(),
                  R"({"message":1,"message-friend":1,"message-friend-Bo+guest-1":1})");
    });
}

TEST(GuideComponent, DailyBadgesComeBackOnTheNextUtcDay)
{
    PlayFresh([] {
        DialogsGame game;
        const auto raisedAt = [&](int64_t minutesAfterNoon) {
            Clock::SetStep(1.0 / 60, Clock::steppedStart + minutesAfterNoon * 60'000);
            // Emptied first, so that what is returned is only what InitData raises at this time.
            game.guide->State()["badge"].Clear();
            game.guide->InitData();
            return game.guide->State()["badge"].Write();
        };
        const std::string all = R"({"exchange":1,"raffle":1,"sign":1})";
        EXPECT_EQ(raisedAt(0), all);
        // Only ClearBadge counts as seen for the day. The raffle stays away until midnight, but
        // "sign", merely set to zero, is back at 23:59, which is 719 minutes after noon.
        game.guide->ClearBadge("raffle");
        game.guide->SetBadge("sign", 0);
        EXPECT_EQ(raisedAt(12 * 60 - 1), R"({"exchange":1,"sign":1})");
        EXPECT_EQ(raisedAt(12 * 60), all);
    });
}

TEST(GuideComponent, ASequenceEndsOnceAndTheNextBeginsAnew)
{
    PlayFresh([] {
        DialogsGame game;
        const Json state = game.guide->State();
        const JsonArray lines(Json::ParseOrMissing(R"([{"desc": "Hello"}, {}])"));
        int ends = 0;
        game.guide->ShowDialogue(lines, [&] { ends++; });
        // There is nothing before the first line, so its text stays.
        game.Page().Click("guidePrev");
        EXPECT_TRUE(state["textShow"].ToBool());
        game.Page().Click("guideNext");
        EXPECT_TRUE(state["last"].ToBool() && !state["textShow"].ToBool());
        game.Page().Click("guideNext");
        // The sequence is already over, so this must not call the ending a second time.
        game.Page().Click("guideClose");
        EXPECT_EQ(ends, 1);
        EXPECT_FALSE(state["dialogueShow"].ToBool());

        // The dialogue left "last" set; a new sequence has to start without it.
        game.guide->ShowTeach(lines, {});
        EXPECT_FALSE(state["last"].ToBool());
        game.guide->ShowTip(1, "gear", {});
        EXPECT_FALSE(state["arrowShow"].ToBool());
        game.Wait(game.second + 5);
        EXPECT_EQ(state["list"].Write(), R"([{"key":"gear"}])");
    });
}
