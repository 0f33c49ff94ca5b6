#pragma once

// Escape, which leads back out of whatever was opened last.
namespace BackKey {

// Clicks the topmost control that is a way back. One that is covered or has only just appeared keeps the key
// as well, so that nothing below it closes. False when there is none.
bool Press();

}
