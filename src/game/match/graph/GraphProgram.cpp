/*
 * Loads a graph into a Program and runs it: RunFrame enters start, and each node passes control on
 * through Follow, which counts steps and depth.
 */
#include "game/match/graph/GraphProgram.h"

#include "engine/base/Log.h"
#include "game/match/graph/GraphReader.h"

namespace Graph {

std::unique_ptr<Program> Program::Read(std::string_view text, std::vector<std::string>& mistakes)
{
    auto program = std::make_unique<Program>();
    // The list may already hold lines from the caller, so only new ones count.
    const size_t before = mistakes.size();
    Reader(*program, mistakes).Read(text);
    return mistakes.size() == before ? std::move(program) : nullptr;
}

void Program::Set(std::string_view name, Data value)
{
    const auto variable = variables.find(name);
    if (variable == variables.end() || TypeOf(variable->second) != TypeOf(value))
        throw std::logic_error(
            Format("The graph has no variable \"{0}\" of type {1}", name, TypeNames()[value.index()]));
    variable->second = std::move(value);
}

void Program::RunFrame()
{
    steps = depth = 0;
    cutOff = false;
    Follow(start);
    if (cutOff)
        Log::Error("The behaviour graph does not end: stopped after {0} steps", steps);
}

void Program::Follow(Output output)
{
    if (!output)
        return;
    // Once set, cutOff turns away every later Follow in the frame, so loops in nodes still open
    // run out without entering anything.
    cutOff = cutOff || steps == stepLimit || depth == depthLimit;
    if (cutOff)
        return;
    steps++;
    depth++;
    output->Enter(*this);
    depth--;
}

}
