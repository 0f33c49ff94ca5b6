#pragma once

#include "engine/base/json/Json.h"

#include <unordered_map>
#include <vector>

// The lines that the members and items of a parsed document stand in, so that an author's mistake can be told
// with its place. Kept beside the document: only the content check asks for them.
class JsonPlaces
{
public:
    // The line of a member or item, from 1; 0 for a node that was not read with these places.
    int LineOf(const Json& holder, size_t index) const;

private:
    friend class JsonParser;

    // Held so that no other node can take the place of one in memory.
    Json root;
    std::unordered_map<const void*, std::vector<int>> lines;
};
