#pragma once

#include "engine/base/Lifetime.h"

#include <functional>
#include <string>

namespace Qel::Project {

// Runs when a question got no answer.
using NoAnswer = std::function<void(const std::string& error)>;

// For a question on whose answer a page rests, never for what costs, gives or changes something. It is asked
// again, ever more seldom, until it is answered or its owner has ended. A refusal counts as no answer: one
// may pass. The player is told of the tenth.
void Insist(const Lifetime& owner, std::function<void(const NoAnswer& again)> ask);

}
