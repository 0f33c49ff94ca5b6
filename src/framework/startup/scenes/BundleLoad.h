#pragma once

#include <string>

namespace Qel {

// One asset bundle that a scene or the whole game needs.
struct BundleLoad
{
    std::string Bundle;
    std::string Variant = {};
    std::string Namespace = {}; // empty for the main content
};

}
