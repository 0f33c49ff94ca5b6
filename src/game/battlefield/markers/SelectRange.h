#pragma once

#include "game/battlefield/markers/RangeMarker.h"

class ParticlePlayer;

// A range that the player places, coloured by whether it may lie there.
class SelectRange : public RangeMarker
{
public:
    static const FieldTable& Fields();

    Color ok = FromHex(0xFFC24A);
    Color fail = FromHex(0xC6BEDF);
    Ref<ParticlePlayer> particle;

    void SetSize(int32_t s);
    void Ok();
    void Fail();
    bool IsOk() const { return isOk; }
    void SetColor(Color c) const;

private:
    bool isOk = false;
};
