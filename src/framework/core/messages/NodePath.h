#pragma once

#include "engine/base/json/Json.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Qel {

// One step of a way through a document: a member's name, or a position, which any name with "[n]" in it
// means.
struct NodeStep
{
    std::string name;
    int32_t position = -1;

    static NodeStep From(std::string_view key);
};

std::vector<NodeStep> NodePath(std::string_view dotted);
// An explicit null on the way, or a position outside an object, ends the walk with a missing node.
Json FollowPath(Json node, std::span<const NodeStep> path);

}
