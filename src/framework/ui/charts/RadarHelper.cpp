/*
 * Builds the filled polygon of a radar chart from one share per axis. RadarAgentHelper turns a
 * bound list or text into floats and passes them to RadarHelper::SetValue, which stores them and
 * asks for a redraw; Build then makes the mesh from the stored values.
 */
#include "framework/ui/charts/RadarHelper.h"

#include "engine/base/text/Text.h"
#include "framework/core/geometry/MathTools.h"

#include <cmath>

namespace Qel {

const FieldTable& RadarHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RadarHelper>("RadarHelper")
            .Base<Graphic>()
            .Add("radius", &RadarHelper::radius, "Length of an axis")
            .Add("count", &RadarHelper::count, "Number of axes")
            .Add("defaultRatio", &RadarHelper::defaultRatio, "Share of the axes that have no value")
            .Add("values", &RadarHelper::values, "Share of each axis");
    return table;
}

void RadarHelper::SetValue(std::vector<float> shares)
{
    // Equal shares cost no redraw. A list with a NaN never equals itself, so it is redrawn each
    // time.
    if (shares == values)
        return;
    values = std::move(shares);
    Make();
}

Vec2f RadarHelper::GetPosition(float r, float degrees)
{
    return MathTools::Rotate(Vec2f{r, 0}, MathTools::Radians(degrees));
}

void RadarHelper::Build(Shape& shape)
{
    if (count <= 0)
        return;
    // Vertex 0 is the centre, which every triangle shares; axis i has vertex i + 1.
    shape.vertices.push_back({{}, {}, PackedColor()});
    for (uint32_t i = 0; i < uint32_t(count); i++)
    {
        // An axis without a value, or with one that is not finite, takes the default; values
        // beyond count are ignored.
        const float share = i < values.size() && std::isfinite(values[i]) ? values[i] : defaultRatio;
        shape.vertices.push_back(
            {GetPosition(radius * share, float(360 / count) * float(i)), {}, PackedColor()});
        // The modulo closes the ring: with five axes the last triangle is 0, 5, 1.
        shape.order.insert(shape.order.end(), {0, i + 1, (i + 1) % uint32_t(count) + 1});
    }
}

const FieldTable& RadarAgentHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<RadarAgentHelper>("RadarAgentHelper")
                                        .Base<NodeHelper>()
                                        .Add("type", &RadarAgentHelper::type, "List or String");
    return table;
}

void RadarAgentHelper::BindText(std::string_view text)
{
    const Json numbers = Json::Array();
    // An empty text becomes an empty list, so each axis falls back to its default share.
    if (!text.empty())
        for (const auto& part : ::Text::Split(text, ','))
            numbers.Append(Json(part));
    BindList(numbers);
}

void RadarAgentHelper::BindList(const Json& array)
{
    std::vector<float> shares;
    for (size_t i = 0; i < array.Count(); i++)
        shares.push_back(array[i].ToFloat());
    radar.Get(*this).SetValue(std::move(shares));
}

}
