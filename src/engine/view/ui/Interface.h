#pragma once

class DrawList;

// The interface's part of a frame.
namespace Interface {

// Makes every element known to content.
void RegisterElements();
// Takes its places in the frame: the pointer after the input, the layout before the drawing. Packed fonts can
// be loaded from then on.
void Start();

// The triangles of all canvases, arranged, and of the developer windows over them. Good until the next call.
const DrawList& Draw();

}
