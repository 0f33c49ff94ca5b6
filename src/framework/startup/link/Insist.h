#pragma once

#include "engine/base/Lifetime.h"

#include <functional>
#include <string>

namespace Qel::Corvane::Logic {
class Channel;
}

namespace Qel::Project {

// Runs when a question got no answer.
using NoAnswer = std::function<void(const std::string& error)>;

enum class Refusals : bool
{
    Untold,
    Told // the player hears of the sixth
};

// For a question on whose answer a view rests, never for what costs, gives or changes something. It is asked
// whenever the channel that it takes has a session, and ever more seldom again, until it is answered or its
// owner has ended. A refusal counts as no answer: one may pass.
void Insist(const Lifetime& owner, const Corvane::Logic::Channel& channel,
            std::function<void(const NoAnswer& again)> ask, Refusals refusals = Refusals::Untold);

}
