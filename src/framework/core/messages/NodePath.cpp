/*
 * Turns a dotted text into steps and walks a JSON document along them. The text is parsed once,
 * and the steps can then serve many documents.
 */
#include "framework/core/messages/NodePath.h"

#include "engine/base/text/Text.h"

#include <limits>

namespace Qel {

namespace {

// A number too large for a position selects nothing.
constexpr int32_t nowhere = std::numeric_limits<int32_t>::max();

// The first "[digits]" counts and other brackets are passed over: "a[x][3]" gives 3. Without one
// the answer is -1, which marks a step by name.
int32_t PositionIn(std::string_view key)
{
    for (size_t open = key.find('['); open != std::string_view::npos; open = key.find('[', open + 1))
    {
        const size_t close = key.find_first_not_of("0123456789", open + 1);
        if (close == std::string_view::npos || close == open + 1 || key[close] != ']')
            continue;
        const Result<int64_t> number = Text::ParseInt(key.substr(open + 1, close - open - 1));
        return number && *number < nowhere ? static_cast<int32_t>(*number) : nowhere;
    }
    return -1;
}

}

NodeStep NodeStep::From(std::string_view key)
{
    return {std::string(key), PositionIn(key)};
}

std::vector<NodeStep> NodePath(std::string_view dotted)
{
    std::vector<NodeStep> steps;
    for (const std::string& key : Text::Split(dotted, '.'))
        steps.push_back(NodeStep::From(key));
    return steps;
}

Json FollowPath(Json node, std::span<const NodeStep> path)
{
    if (node.IsNone())
        return {};
    for (const NodeStep& step : path)
    {
        // A position sets the name aside: "items[2]" takes position 2 of the current node and does
        // not look up items, which needs a step of its own, as in "items.[2]".
        node = step.position >= 0 ? node.At(size_t(step.position)) : node[std::string_view(step.name)];
        if (node.IsNone())
            return {};
    }
    return node;
}

}
