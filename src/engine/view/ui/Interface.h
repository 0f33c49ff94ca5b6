#pragma once

class DrawList;

// The interface's part of a frame.
namespace Interface {

// Makes every element known to content.
void RegisterElements();

// Arranges what changed, then hands out the triangles of all canvases and immediate windows. The list is good
// until the next call.
const DrawList& Draw();

}
