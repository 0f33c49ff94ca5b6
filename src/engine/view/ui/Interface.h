#pragma once

class DrawList;

// The interface's part of a frame.
namespace Interface {

// Makes every element known to content, and packed fonts readable.
void RegisterElements();
// Takes its places in the frame: the pointer after the input, so call it when that has its own, and the
// layout before the drawing.
void Start();

// The triangles of all canvases, arranged, and of the developer windows over them. Good until the next call.
const DrawList& Draw();

}
