/*
 * Holds the one current painter: MakeCurrent sets it, its destructor clears it, and without one
 * Current gives a painter that draws nothing.
 */
#include "engine/view/Painter.h"

namespace {

Painter* currentPainter = nullptr;

}

Painter::~Painter()
{
    if (currentPainter == this)
        currentPainter = nullptr;
}

Painter& Painter::Current()
{
    static Painter blind;
    return currentPainter ? *currentPainter : blind;
}

void Painter::MakeCurrent()
{
    currentPainter = this;
}
