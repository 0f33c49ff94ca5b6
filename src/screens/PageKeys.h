#pragma once

#include "engine/base/json/Json.h"

#include <initializer_list>
#include <string_view>
#include <vector>

namespace project::core {
class Schema;
}

// One member of the state of a page or panel.
struct StateKey
{
    std::string_view key;
    std::string_view label;
    Json first = {};                                    // missing: absent at first
    const project::core::Schema& (*fields)() = nullptr; // of a record, whose members are registered too
};
using StateKeys = std::vector<StateKey>;

// One table of keys gives both the first state and the reference data, against which the content is checked.
namespace PageKeys {

struct EventKey
{
    std::string_view key;
    std::string_view label;
};

Json InitState(const StateKeys& keys);

// The keys of a root page.
void AddPage(std::string_view name, std::string_view label, const StateKeys& keys);
// The keys of a panel, as "key.member", and its refresh key.
void AddPanel(std::string_view key, std::string_view label, const StateKeys& keys);
// The group, if any, stands before each label.
void AddEvents(std::string_view group, std::initializer_list<EventKey> events);

}
