/*
 * Sizes the marker's picture over its cells and keeps verdict and colour together: Ok and Fail
 * each set the flag and pass the matching colour on to the particles.
 */
#include "game/battlefield/markers/SelectRange.h"

#include "engine/view/effects/ParticlePlayer.h"

const FieldTable& SelectRange::Fields()
{
    static const FieldTable table = FieldTable::Of<SelectRange>("SelectRange")
                                        .Base<RangeMarker>()
                                        .Add("ok", &SelectRange::ok, "The colour where it may lie")
                                        .Add("fail", &SelectRange::fail, "Elsewhere")
                                        .Add("particle", &SelectRange::particle, "Starts in that colour");
    return table;
}

void SelectRange::SetSize(int32_t s)
{
    size = s;
    Markers::CoverCells(Object(), float(s), radius);
}

void SelectRange::Ok()
{
    // The flag starts false, but no colour is passed on before Ok or Fail runs.
    isOk = true;
    SetColor(ok);
}

void SelectRange::Fail()
{
    isOk = false;
    SetColor(fail);
}

void SelectRange::SetColor(Color c) const
{
    particle->startColor = c;
}
