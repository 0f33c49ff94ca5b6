#pragma once

#include "engine/base/Result.h"
#include "engine/base/calls/Signal.h"

#include <functional>
#include <optional>
#include <string>

// Whether all that outlives the program is on the disk: the stores and the sign-in. Any thread.
//
// What could not be written is tried again by the root object, and each page tells the player of it.
namespace Qel::Saving {

using Write = std::function<Result<void>()>;

// Writes now, and again later if that fails. A new one of the same name takes the place of the last.
void Run(const std::string& name, Write write);
// The same for what is written elsewhere: how it went, and what begins it again.
void Note(const std::string& name, const Result<void>& written, std::function<void()> again);
void TryAgain();
// Why something is not saved; empty when all is.
std::string Problem();

// What the player must read once. The text is a key of the language tables; {0} in it stands for the file.
struct Notice
{
    std::string text;
    std::string file;
};
void Tell(Notice notice);
// The oldest one, until it is read.
std::optional<Notice> Unread();
void HaveRead();

// Raised on the main thread when the problem or the notices are others than before.
Signal<>& Changed();

}
