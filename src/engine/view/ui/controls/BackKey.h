#pragma once

// Escape, which leads back out of whatever was opened last.
namespace BackKey {

// Clicks the topmost control that is a way back, and is false when nobody has use for the key. A control that
// is covered or has only just appeared keeps it as well, so that nothing below closes. So does what covers
// the whole screen and has no way back.
bool Press();

}
