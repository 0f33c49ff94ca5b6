/*
 * Runs Lua sources in a domain and checks what they can reach, what they leave behind and how data
 * crosses over. Load compiles and runs a chunk and reports failure as an error text; a class
 * declared by a failed chunk is dropped, while earlier ones stay.
 */
#include "engine/host/script/ScriptDomain.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

TEST(ScriptDomain, ScriptsReachNothingOutsideAndABrokenOneLeavesNoClass)
{
    ScriptDomain domain;
    ASSERT_TRUE(domain.Load("Class('Old', {})", "first"));
    const std::pair<const char*, const char*> cases[] = {
        {"io.open('x')", "'io'"},
        {"os.execute('true')", "'os'"},
        {"require('socket')", "'require'"},
        {"dofile('x')", "'dofile'"},
        {"load('x')", "'load'"},
        {"debug.getregistry()", "'debug'"},
        {"package.loadlib()", "'package'"},
        {"local function f() return 1 + f() end f()", "overflow"},
        {"error({})", "stack traceback"},
        {"if", "second:1"}};
    // Each source declares New before it fails, so the last check below shows that the class was
    // taken back.
    for (const auto& [source, error] : cases)
    {
        const auto loaded = domain.Load(std::string("Class('New', {}) ") + source, "second");
        ASSERT_FALSE(loaded) << source;
        EXPECT_THAT(loaded.ErrorText(), HasSubstr(error));
    }
    EXPECT_THAT(domain.Load("\x1bLua", "bytes").ErrorText(), HasSubstr("binary chunk"));
    EXPECT_TRUE(domain.GetType("Old"));
    EXPECT_FALSE(domain.GetType("New"));
}

TEST(ScriptDomain, SharesJsonAndCopiesTables)
{
    // Declared outside the block, so that it is still here when the domain is gone; it must then
    // turn empty and answer with no value.
    ScriptObject kept;
    {
        ScriptDomain domain;
        const Json state = *Json::Parse(R"({"list": [5, 6]})");
        domain.SetGlobal("state", state);
        // The exception becomes a Lua error whose text pcall returns second.
        domain.SetGlobal("Fail",
                         ScriptValue::Function([](auto) -> ScriptValue { throw DataError("refused"); }));
        // The script changes the same Json that the C++ side holds: 5 + 0.5 lands as a third item.
        // Tables are copied instead, so a table that contains itself cannot be stored, and pcall
        // yields false.
        const auto loaded = domain.Load(R"(
            state.list[#state.list + 1] = state.list[1] + 0.5
            local seen = ""
            for name, item in pairs(state) do seen = seen .. name .. #item end
            for place, item in pairs(state.list) do seen = seen .. " " .. place .. ":" .. item end
            state.seen = seen
            state.copy = {b = {true, "x"}, a = select(2, pcall(Fail))}
            local circle = {} circle.self = circle
            state.circle = pcall(function() state.never = circle end)
            Class("Kept", {}))",
                                        "test");
        ASSERT_TRUE(loaded) << loaded.ErrorText();
        EXPECT_EQ(
            state.Write(),
            R"({"list":[5,6,5.5],"seen":"list3 1:5 2:6 3:5.5","copy":{"a":"refused","b":[true,"x"]},"circle":false})");
        kept = domain.Instantiate(domain.GetType("Kept"));
        EXPECT_EQ(ScriptDomain::NameOf(kept), "Kept");
    }
    EXPECT_FALSE(kept) << "it outlived its domain";
    EXPECT_TRUE(kept.Get("any").ToJson().IsNone());
}
