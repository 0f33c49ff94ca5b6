// The game's own program, with a door for tests: it answers each line of its standard input with one line.
//
//     click KEY [ROW], clicktext TEXT    "ok", or "none" while there is no such control within reach
//     type TEXT, key NAME, wheel TURNS, rightclick X,Y, look X,Y, drag X,Y X,Y (pixels)
//     scene, texts, state [PATH], map    what is there
//     battle                             the id of the map that the session has joined
//     settle                             runs frames until what has begun to open or close is at rest
//     log TEXT                           how many lines of the log hold the text
//     jump SCENE                         for the arena's "Match", to which no screen leads
//     picture FILE                       draws one frame; otherwise nothing is drawn
//
// With --window a person can play it. It ends with its input, and writes its log to "puppet.log" beside
// itself.

#include "GameClasses.h"
#include "engine/base/Clock.h"
#include "engine/base/files/Files.h"
#include "engine/tree/ObjectTree.h"
#include "engine/tree/assets/Scenes.h"
#include "framework/shell/Program.h"
#include "framework/startup/Project.h"
#include "framework/startup/scenes/History.h"
#include "framework/ui/BasePage.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"
#include "game/session/CenterManager.h"
#include "tests/online/arena/Arena.h"
#include "tests/support/Hands.h"

#include <iostream>
#include <poll.h>
#include <sstream>
#include <thread>

namespace {

using Qel::Program;

template <class Element>
void ListElements(std::string_view kind, const Json& list)
{
    for (const SceneObject* root : ObjectTree::Get().Roots())
        for (const Element* element : root->FindBelow<Element>())
            if (element->IsExist() && element->Data())
                list.Append(Json::Object({{"kind", kind},
                                          {"cell", Json::Array({element->Offset().x, element->Offset().y})},
                                          {"side", element->Data()->MapProp.Identity},
                                          {"user", element->Data()->GetAccountId()},
                                          {"health", element->Data()->BattleProp.Health}}));
}

void RegisterClasses()
{
    RegisterGameClasses();
    RegisterArenaClasses();
}

Vec2i ReadPair(std::istream& words)
{
    Vec2i pair;
    char comma;
    words >> pair.x >> comma >> pair.y;
    return pair;
}

class Puppet
{
public:
    Puppet(Program& program, Program::Drawing drawing) : program(program), drawing(drawing) {}

    void RunFrame()
    {
        program.RunFrame(drawing);
        if (drawing == Program::Drawing::Off)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }

    std::string Answer(const std::string& line)
    {
        const size_t blank = std::min(line.find(' '), line.size());
        const std::string command = line.substr(0, blank),
                          rest = line.substr(std::min(blank + 1, line.size()));
        if (const auto seen = Look(command, rest))
            return Json(*seen).Write();
        return Json(Act(command, rest) ? "ok" : "none").Write();
    }

private:
    std::optional<std::string> Look(const std::string& command, const std::string& rest) const
    {
        const Qel::BasePage* page = Qel::Project::CurrentPage();
        if (command == "scene")
            return page ? Qel::History::CurrentScene() : "";
        if (command == "battle")
            return Qel::MapData::Strategy::CenterManager::single().tmpMapNoId.value_or("");
        if (command == "texts")
            return Hands::Texts();
        if (command == "log")
            return std::to_string(log.Count(rest));
        if (command == "state")
        {
            const Json value = !page          ? Json()
                               : rest.empty() ? page->state
                                              : Qel::SelectKey(rest).Get(page->state);
            return value.IsText() || value.IsMissing() ? value.ToText() : value.Write();
        }
        if (command != "map")
            return std::nullopt;
        const Json list = Json::Array();
        ListElements<Velkarn::Elements::BuildElement>("build", list);
        ListElements<Velkarn::Elements::UnitElement>("unit", list);
        return list.Write();
    }

    bool Act(const std::string& command, const std::string& rest)
    {
        std::istringstream words(rest);
        if (command == "click")
        {
            std::string key;
            int row = 0;
            words >> key >> row;
            return hands.Click(key, row);
        }
        if (command == "clicktext")
            return hands.ClickText(rest);
        if (command == "picture")
            return bool(Files::Write(rest, WritePng(program.TakePicture())));
        if (command == "jump")
            Qel::History::Jump(rest);
        else if (command == "type")
            hands.Type(rest);
        else if (command == "key")
            hands.Press(Key(InputRecord::Read("1 KeyDown " + rest, "key")->entries.at(0).event.code));
        else if (command == "settle")
            Settle();
        else if (command == "wheel")
            hands.Wheel(std::stof(rest));
        else if (command == "rightclick")
            hands.RightClick(ReadPair(words));
        else if (command == "look")
            hands.Look(ReadPair(words));
        else if (command == "drag")
        {
            const Vec2i from = ReadPair(words), to = ReadPair(words);
            hands.Drag({float(from.x), float(from.y)}, {float(to.x), float(to.y)});
        }
        else
            throw std::logic_error("the puppet knows no command " + command);
        return true;
    }

    // On the game's own clock, which also moves the popups.
    void Settle()
    {
        hands.Wait(2);
        for (const double end = Clock::GameTime() + 0.3; Clock::GameTime() < end;)
            RunFrame();
        hands.Wait(2);
    }

    Program& program;
    const Program::Drawing drawing;
    const Hands hands{[this] { RunFrame(); }};
    const Log::Capture log;
};

}

int main(int count, char** arguments)
{
    const bool hasWindow = count > 1 && std::string_view(arguments[1]) == "--window";
    Log::AddFileSink(Folders::Program() + "/puppet.log");
    Log::SetConsole(false);
    const auto program =
        Program::Open({.registerClasses = RegisterClasses,
                       .display = hasWindow ? Program::Display::Window : Program::Display::OffScreen,
                       .data = Folders::Program() + "/data"});
    if (!program)
    {
        std::cerr << program.ErrorText() << "\n";
        return 1;
    }
    Puppet puppet(**program, hasWindow ? Program::Drawing::On : Program::Drawing::Off);
    Scenes::Load("Start");
    std::cout << "{}" << std::endl;
    for (std::string line;; puppet.RunFrame())
        if (pollfd input = {0, POLLIN, 0}; poll(&input, 1, 0) > 0)
        {
            if (!std::getline(std::cin, line))
                return 0;
            std::cout << puppet.Answer(line) << std::endl;
        }
}
