#pragma once

#include "engine/view/ui/graphics/Graphic.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

namespace Qel {

// The area of a spider chart. The first axis points right, the others follow counter-clockwise.
class RadarHelper : public Graphic
{
public:
    static const FieldTable& Fields();

    // Shares of the radius.
    void SetValue(std::vector<float> shares);
    void Make() { Redraw(); }
    static Vec2f GetPosition(float r, float degrees);

protected:
    void Build(Shape& shape) override;

private:
    float radius = 0;
    int32_t count = 0;
    float defaultRatio = 1;
    std::vector<float> values;
};

// Gives the radar beside it an array of numbers, or a text such as "0.5,1,0.8".
class RadarAgentHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return type; }
    void BindText(std::string_view text) override;
    void BindList(const Json& array) override;

private:
    BindDataType type = BindDataType::List;
    Beside<RadarHelper> radar;
};

}
