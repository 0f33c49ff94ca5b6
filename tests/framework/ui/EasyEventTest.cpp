#include "framework/ui/EasyEvent.h"

#include <gtest/gtest.h>

TEST(EasyEvent, CallsTheHandlerOfTheKeyAndKindUntilOff)
{
    Qel::EasyEvent events;
    std::string heard;
    events.On("gold", [&](int32_t amount) { heard += std::to_string(amount); });
    events.On("gold", [&](const std::string& text) {
        events.Off("gold");
        heard += text;
    });
    events.Emit("unknown", 1);
    events.Emit("gold", true);
    events.Emit("gold", 2);
    events.Emit("gold", "last");
    events.Emit("gold", 3);
    EXPECT_EQ(heard, "2last");
}
