#pragma once

// Whether a line may end after one character and the next begin with the other: at spaces and between
// ideographs, but never before closing punctuation or after an opening one.
bool MayBreakBetween(char32_t before, char32_t after);
