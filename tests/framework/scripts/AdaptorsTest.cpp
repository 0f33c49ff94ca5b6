/*
 * Calls script objects through native interfaces and checks what arrives on either side. The
 * fixture loads two script classes: Ear answers to any method name and notes the call in heard,
 * while Faulty has a method that fails and one that returns its last argument. With the latter,
 * Last shows how arguments and results of many types cross over and back.
 */
#include "framework/scripts/Adaptors.h"

#include "engine/host/script/ScriptDomain.h"
#include "framework/attributes/definitions/Skill.h"
#include "framework/client/logic/channels/TeamConnect.h"

#include <gmock/gmock.h>

using namespace Qel;
using namespace Qel::ScriptExt;
using namespace Qel::Corvane::Logic;

namespace {

// Its objects have every method, and note each call with its arguments.
class AdaptorsTest : public testing::Test
{
protected:
    AdaptorsTest()
    {
        // The script adds to this same array and not to a copy, so the tests can read the calls
        // from heard.
        domain.SetGlobal("heard", heard);
        EXPECT_TRUE(domain.Load(R"(
            Class("Ear", setmetatable({}, {__index = function(_, name)
                return function(self, ...) heard[#heard + 1] = {name, ...} end end}))
            Class("Faulty", {GetKey = function() error("boom") end, Last = function(...) return (select(-1, ...)) end}))",
                                "test"));
    }

    ScriptObject Ear() const { return domain.Allocate(domain.GetType("Ear")); }
    template <class Signature>
    std::function<Signature> Last() const
    {
        // Wraps the one script function in the asked signature, so the conversions follow from the
        // template argument alone.
        return Callback<Signature>::Of(domain.GetType("Faulty").Get("Last").ToObject());
    }

    ScriptDomain domain;
    const Json heard = Json::Array();
};

}

TEST_F(AdaptorsTest, ForwardTheirArguments)
{
    const auto player = std::make_shared<GamePlayer>(false, "ann");
    Adapt::GameBeforeListenerAdaptor(Ear()).OnPlayerJoin(player);
    Adapt::GameAreaListenerAdaptor(Ear()).OnProcessArea(ValueArray{1, "a"});
    Adapt::NamespaceListenerAdaptor(Ear()).OnDisconnect();
    // The bytes reach the script as a string, "hi".
    const uint8_t bytes[] = {'h', 'i'};
    Adapt::DefineLoadResourceAdapter(Ear()).LoadResource("skill", bytes);
    // The null arrives as nil and leaves no entry after the name.
    Adapt::ClassInheritanceAdaptor(Ear()).TestVirtual(nullptr);
    EXPECT_THAT(
        heard.Write(),
        testing::MatchesRegex(
            R"(.."OnPlayerJoin",."UserId":"ann".*"OnProcessArea",.1,"a"..,."OnDisconnect".,."LoadResource","skill","hi".,."TestVirtual"..)"));
}

TEST_F(AdaptorsTest, AScriptTellsWhenItHasMadeAnObject)
{
    ASSERT_TRUE(domain.Load(R"(Class("Maker", {OnInstance = function(self, index, relation, player, position,
        isLocal, master, done) heard[1] = {index, isLocal}; done({}) end}))",
                            "test"));
    int calls = 0;
    // The last parameter reaches the script as a function. The script calls it with a table of its
    // own, and the lambda receives that as a listener.
    Adapt::GameAreaListenerAdaptor(domain.Allocate(domain.GetType("Maker")))
        .OnInstance(5, 3, nullptr, {}, true, nullptr, [&](InitSyncListener*) { calls++; });
    EXPECT_EQ(heard.Write(), "[[5,true]]");
    EXPECT_EQ(calls, 1);
}

TEST_F(AdaptorsTest, AMissingOrFailingMethodGivesTheDefault)
{
    const Log::Capture log;
    Adapt::NodeComponentAdapter component(domain.Allocate(domain.GetType("Faulty")));
    // Faulty has no such method, which is passed over without a log line. The one line expected
    // below comes from the error in GetKey.
    component.OnDestroy();
    EXPECT_EQ(component.GetKey(), "");
    EXPECT_EQ(component.ToString(), "Faulty");
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_THAT(log.Lines()[0].text, testing::ContainsRegex("boom\nstack traceback"));
}

TEST_F(AdaptorsTest, AFunctionServesEveryShapeOfCallback)
{
    EXPECT_TRUE(Last<bool(int32_t, float)>()(0, 0.5f));
    EXPECT_EQ(Last<int32_t(Json, Json)>()(1, -1), -1);
    // A span is handed over as one list; as separate arguments, the last one would be "a" alone.
    EXPECT_EQ(Last<Json(std::span<const Value>)>()(ValueArray{1, "a"}).Write(), R"([1,"a"])");
    using Named = std::map<std::string, Value>;
    EXPECT_EQ(Last<Json(Named)>()({{"a", 1}}).Write(), R"({"a":1})");
    EXPECT_EQ(Last<Json(std::vector<std::shared_ptr<const Skill>>)>()({}).Write(), "[]");
    EXPECT_TRUE(Last<Json(Value, TeamPlayer)>()({}, TeamPlayer{.player = nullptr, .Master = true})["Master"]
                    .ToBool());
    // The script returns nil and no task, which counts as a task that is done.
    EXPECT_TRUE(Last<Task<>(PlayerPtr)>()(nullptr).IsDone());

    ASSERT_TRUE(domain.Load("Class('Pager', {Get = function(page, reply) reply({page + 1}) end})", "test"));
    std::string replied;
    // The native callback goes to the script as reply, which is called with page + 1 in a list, so
    // 1 comes back as [2].
    Callback<void(int32_t, std::function<void(Value)>)>::Of(domain.GetType("Pager").Get("Get").ToObject())(
        1, [&](const Value& rows) { replied = rows.MaskedText(); });
    EXPECT_EQ(replied, "[2]");
}
