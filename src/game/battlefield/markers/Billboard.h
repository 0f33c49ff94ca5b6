#pragma once

#include "engine/tree/Component.h"

class FieldTable;

// Turns its object to the main camera and scales it so that what is below it is measured in canvas units,
// whatever the zoom.
class Billboard : public Component
{
public:
    static const FieldTable& Fields();

    void OnEnable() override { Face(); }
    void OnLateUpdate() override { Face(); }

private:
    void Face();

    float screenHeight = 720;
};
