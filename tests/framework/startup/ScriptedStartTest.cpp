/*
 * Starts the program against local servers with a signed package of Lua scripts and checks what
 * the scripts did, or that they never ran. Publish signs and stores the package, Scripted writes
 * the address and public key into the settings, and StartedProgram runs the start with them. The
 * scripts put their results into the page's state, which the test waits for and then compares as
 * text. Each run has a process of its own, because classes, folders and the current page are held
 * for the whole process.
 */
#include "framework/scripts/Register.h"
#include "framework/startup/link/Login.h"
#include "tests/framework/client/StandIn.h"
#include "tests/framework/startup/StartedProgram.h"
#include "tests/support/FreshProcess.h"
#include "tests/support/Tool.h"

#include <gmock/gmock.h>

using namespace Qel;
using testing::HasSubstr;

namespace {

// `state` is a global that Page:InitComponents sets to the state of the page, so the listener and
// the components can write to it only once that page is up. FastSpin has no methods of its own and
// takes those of Spin. It is still found only under its own name, which makes `found` false, then
// true.
constexpr std::string_view package = R"(
Log("the package runs")
local Global = Class("game.Global", {})
function Global.OnLoginSuccess() Listen(127, New("game.Ear")) end

local Ear = Class("game.Ear", {})
function Ear:OnConnect(success) state.connected = success end
function Ear:OnEvent(event, parameters) state.pushed = parameters[1] .. event end

local Spin = Class("game.Spin", {})
function Spin:OnCreate() state.created = (state.created or 0) + 1 end
function Spin:OnUpdate() state.spun = self.object.Name() end
Class("game.FastSpin", setmetatable({}, Spin))

local Purse = Class("game.Purse", {})
function Purse:GetKey() return "purse" end

local Page = Class("game.Page.nextPage", {})
function Page:Init(page) self.page = page end
function Page:InitState() return {count = 0} end
function Page:OnInit()
    self.page.OnClick("add", function(amount) state.count = state.count + amount end, "int")
    self.page.OnClick("break", function() error("on purpose") end)
    self.page.OnChange("rename", function(name) state.name = name end, "text")
    self.page.Receive("LoginSuccess", function(profile) state.player = profile.userId end, "json")
    self.page.OnClick("leave", function() self.page.Trigger("JumpScene", "start") end)
end
function Page:InitComponents()
    state = self.page.State()
    state.player = "nobody"
    self.page.RegisterComponent(New("game.Purse"), {gold = 3})
    local wheel = NewObject("wheel")
    wheel.AddComponent("game.FastSpin")
    state.found = {wheel.GetComponent("game.Spin") ~= nil, wheel.GetComponent("game.FastSpin") ~= nil}
    wheel.AddComponent("Bell").Call("Ring", 3)
    state.bell = {wheel.GetComponent("Bell").Object().Name(), wheel.Child("spoke") == nil}
end
)";

// Scripts call it by the names of its class and method.
struct Bell : Component
{
    static const FieldTable& Fields()
    {
        static const FieldTable table = FieldTable::Of<Bell>("Bell");
        return table;
    }
    void Ring(const Payload& times) { Log::Info("rings {0}", times.Get<int32_t>()); }
};

// What is wrong with the package or the settings: its last byte is changed after signing, it is
// signed with a key other than the one in the settings, or the settings have no key at all.
enum class Harm
{
    None,
    ChangedByte,
    OtherKey,
    NoKey
};
auto* const fresh = FreshProcess<Harm>::Register();

// Signs the package with a stock tool, serves it, and returns the public key for the settings.
std::string Publish(const TestFolder& folder, Harm harm)
{
    (void)Files::Write(folder / "source", package);
    // Makes two key pairs, signs with the chosen one and always returns the public half of "own".
    // An Ed25519 public key in DER form ends with its 32 raw bytes, which tail cuts out; -w0 keeps
    // the base64 text on one line.
    const std::string key =
        RunTool(Format("cd {0} && for k in own other; do openssl genpkey -algorithm ed25519 -out $k; done && "
                       "openssl pkeyutl -sign -rawin -inkey {1} -in source -out signature && "
                       "openssl pkey -in own -pubout -outform DER | tail -c 32 | base64 -w0",
                       folder.Path(), harm == Harm::OtherKey ? "other" : "own"));
    // The signature comes first and the scripts follow directly, with nothing between them.
    std::string file = *Files::Read(folder / "signature") + std::string(package);
    // The last byte is the line break after the final "end". With a space there the scripts would
    // still be valid Lua, so only the signature can give the change away.
    if (harm == Harm::ChangedByte)
        file.back() = ' ';
    (void)Files::Write(folder / "server/1.0.0/namespace/main/Project/game", file);
    (void)Files::Write(folder / "server/manifest.json", R"({"version": "1.0.0"})");
    return harm == Harm::NoKey ? "" : key;
}

// Sets no game or center server; the test that logs in adds their ports itself.
StartServers Scripted(const Peer& content, std::string key)
{
    return {.content = Format("http://localhost:{0}", content.Port("http")), .scriptKey = std::move(key)};
}

}

TEST(ScriptedStart, ASignedPackageServesAsPageComponentListenerAndBehaviour)
{
    const auto play = [](const Harm& harm) {
        const TestFolder folder;
        const std::string key = Publish(folder, harm);
        const Peer content{"http-peer", {"--files", folder / "server"}};
        const StandIn servers;
        StartServers setup = Scripted(content, key);
        setup.game = servers.Port("game");
        setup.center = servers.Port("center");
        StartedProgram program(setup);
        // Has to come before the jump to the next page, since its InitComponents asks for "Bell"
        // by name and calls "Ring" on it.
        Classes::AddComponent<Bell>();
        Classes::AddMethod<Bell>("Ring", &Bell::Ring);
        // The package has no first page, so the compiled one serves.
        program.RunUntilTold("AppNeedLogin");
        program.Ask(SystemEvent::Ids().JumpScene, "next");
        // Runs frames until the page's state has the key. There may be no current page during a
        // jump, hence the first check. The result isn't tested at the calls, because a missing key
        // shows in the final text.
        const auto has = [&](const char* key) {
            return program.RunUntil(
                [key] { return Project::CurrentPage() && Project::CurrentPage()->state.Has(key); });
        };
        has("spun");
        // The login calls Global.OnLoginSuccess, which registers the listener for namespace 127.
        // The push must wait for "connected", or nobody would be there to hear it.
        Project::AuthFlow(servers.Token());
        has("connected");
        // The listener joins the first parameter and the event number, so "gift" and 9 become
        // "gift9".
        servers.Control("push?namespace=127&event=9", R"(["gift"])");
        has("pushed");
        // This handler raises an error on purpose. It comes first to show that the page still
        // takes the click and the change after it.
        Project::CurrentPage()->Click("break");
        Project::CurrentPage()->Click("add", int32_t(2));
        Project::CurrentPage()->Change("rename", std::string("Ann"));
        // Written out before "leave", which jumps to another scene and so replaces the current
        // page.
        const std::string state = Project::CurrentPage()->state.Write();
        Project::CurrentPage()->Click("leave");
        program.RunUntilTold("[next ");

        // Creates a script object from C++ by the name of its class; GetKey then runs as a method
        // of it.
        const ScriptValue purse = ScriptExt::Register::CreateInstance(std::array{ScriptValue("game.Purse")});
        ScriptExt::Register::DLog(std::array{ScriptValue("here")});
        return Format("{0} {1}, rings {2}, {3}, trace {4}", state, program.log.Count("on purpose"),
                      program.log.Count("rings 3"), purse.ToObject().Get("GetKey").ToObject().Call().ToText(),
                      program.log.Count("here\nstack"));
    };
    // The count is 0 + 2, and "player" has replaced "nobody" through the LoginSuccess message. The
    // purse stands under the name its GetKey returns. The numbers behind the state say that the
    // error, the ring and the trace were each logged once.
    EXPECT_EQ(fresh->Run(play, Harm::None),
              R"({"count":2,"player":"player","purse":{"gold":3},"created":1,"found":[false,true],)"
              R"("bell":["wheel",true],"spun":"wheel","connected":true,"pushed":"gift9","name":"Ann"} 1, )"
              "rings 1, purse, trace 1");
}

TEST(ScriptedStart, APackageThatIsNotSignedWithTheKeyNeverRuns)
{
    const auto play = [](const Harm& harm) {
        const TestFolder folder;
        const std::string key = Publish(folder, harm);
        const Peer content{"http-peer", {"--files", folder / "server"}};
        StartedProgram program(Scripted(content, key));
        const bool hasFailed = program.RunUntilTold("projectFail");
        // The scripts log a line as soon as they are loaded, so a count of 0 means that none of
        // them ran. The download folder must be empty too, so that no refused package is left for
        // a later start.
        return Format("{0}, ran {1}, kept {2}", hasFailed, program.log.Count("the package runs"),
                      Files::List(Folders::Data() + "/download").size());
    };
    for (const Harm harm : {Harm::ChangedByte, Harm::OtherKey, Harm::NoKey})
        EXPECT_EQ(fresh->Run(play, harm), "True, ran 0, kept 0") << int(harm);
}
