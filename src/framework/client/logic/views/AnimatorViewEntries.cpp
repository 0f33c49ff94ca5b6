/*
 * Keeps the two lists of entries that the sampling and sending code walks through, and describes
 * them for the field tables. The two setters raise m_WasSynchronizeTypeChanged, which makes the
 * next Send put the result of Types in front of its values. The receiving view passes those bytes
 * to SetTypes, which matches them to its own entries by position.
 */
#include "framework/client/logic/views/AnimatorView.h"

#include <algorithm>

// Which layers and parameters an animator view synchronises.
namespace Qel::Corvane::Scripts {

// The numbers have gaps, so each name carries its own and must be kept equal to the enum. The
// array is static because the returned span only refers to it.
std::span<const EnumName> NamesOf(AnimatorView::ParameterType)
{
    static constexpr EnumName names[] = {{1, "Float"}, {3, "Int"}, {4, "Bool"}, {9, "Trigger"}};
    return names;
}

// Types sends these same numbers as bytes, so both ends must agree on them.
std::span<const EnumName> NamesOf(AnimatorView::SynchronizeType)
{
    static constexpr EnumName names[] = {{0, "Disabled"}, {1, "Discrete"}, {2, "Continuous"}};
    return names;
}

const FieldTable& AnimatorView::SynchronizedParameter::Fields()
{
    static const FieldTable table = FieldTable::Of<SynchronizedParameter>("SynchronizedParameter")
                                        .Add("Name", &SynchronizedParameter::Name, "The animator's parameter")
                                        .Add("Type", &SynchronizedParameter::Type, "Its kind")
                                        .Add("SynchronizeType", &SynchronizedParameter::SynchronizeType,
                                             "Once a tick, or frame by frame");
    return table;
}

const FieldTable& AnimatorView::SynchronizedLayer::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SynchronizedLayer>("SynchronizedLayer")
            .Add("LayerIndex", &SynchronizedLayer::LayerIndex, "The layer whose weight is sent")
            .Add("SynchronizeType", &SynchronizedLayer::SynchronizeType, "Once a tick, or frame by frame");
    return table;
}

const FieldTable& AnimatorView::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AnimatorView>("AnimatorView")
            .Add("layers", &AnimatorView::m_SynchronizeLayers, "The layers that are synchronised")
            .Add("parameters", &AnimatorView::m_SynchronizeParameters,
                 "The parameters that are synchronised");
    return table;
}

// A new layer goes to the end of the list, and one set to Disabled stays in it, so the entries
// before and after keep their places. The flag is raised even if the type turns out to be the
// same, which merely sends the types once more.
void AnimatorView::SetLayerSynchronized(int32_t layerIndex, SynchronizeType type)
{
    m_WasSynchronizeTypeChanged = true;
    const auto found = std::ranges::find(m_SynchronizeLayers, layerIndex, &SynchronizedLayer::LayerIndex);
    if (found == m_SynchronizeLayers.end())
        m_SynchronizeLayers.push_back({type, layerIndex});
    else
        found->SynchronizeType = type;
}

void AnimatorView::SetParameterSynchronized(const std::string& name, ParameterType type,
                                            SynchronizeType synchronizeType)
{
    m_WasSynchronizeTypeChanged = true;
    const auto found = std::ranges::find(m_SynchronizeParameters, name, &SynchronizedParameter::Name);
    // For a parameter that is already listed, only the way it is synchronised changes; the given
    // ParameterType is used for new entries alone.
    if (found == m_SynchronizeParameters.end())
        m_SynchronizeParameters.push_back({type, synchronizeType, name});
    else
        found->SynchronizeType = synchronizeType;
}

// Disabled can mean a listed layer that is switched off or one that is not listed.
// DoesLayerSynchronizeTypeExist tells the two apart.
AnimatorView::SynchronizeType AnimatorView::GetLayerSynchronizeType(int32_t layerIndex) const
{
    const auto found = std::ranges::find(m_SynchronizeLayers, layerIndex, &SynchronizedLayer::LayerIndex);
    return found == m_SynchronizeLayers.end() ? SynchronizeType::Disabled : found->SynchronizeType;
}

AnimatorView::SynchronizeType AnimatorView::GetParameterSynchronizeType(std::string_view name) const
{
    const auto found = std::ranges::find(m_SynchronizeParameters, name, &SynchronizedParameter::Name);
    return found == m_SynchronizeParameters.end() ? SynchronizeType::Disabled : found->SynchronizeType;
}

bool AnimatorView::DoesLayerSynchronizeTypeExist(int32_t layerIndex) const
{
    return std::ranges::count(m_SynchronizeLayers, layerIndex, &SynchronizedLayer::LayerIndex) > 0;
}

// Also true for a parameter that is listed as Disabled.
bool AnimatorView::DoesParameterSynchronizeTypeExist(std::string_view name) const
{
    return std::ranges::count(m_SynchronizeParameters, name, &SynchronizedParameter::Name) > 0;
}

// One byte for each entry, layers first, with neither indices nor names. A Continuous layer
// followed by a Discrete and a Disabled parameter gives 2, 1, 0. One layer more on one end would
// shift the bytes of its parameters by a place.
Value AnimatorView::Types() const
{
    std::vector<uint8_t> types;
    for (const SynchronizedLayer& layer : m_SynchronizeLayers)
        types.push_back(uint8_t(layer.SynchronizeType));
    for (const SynchronizedParameter& parameter : m_SynchronizeParameters)
        types.push_back(uint8_t(parameter.SynchronizeType));
    return Value::Bytes(types);
}

// The reverse of Types. With one layer and two parameters, byte 0 goes to the layer and bytes 1
// and 2 to parameters 0 and 1. Surplus bytes are ignored, and entries without a byte keep their
// type. The change flag is not raised, so received types are not sent back.
void AnimatorView::SetTypes(std::span<const uint8_t> types)
{
    const size_t layers = m_SynchronizeLayers.size();
    for (size_t i = 0; i < std::min(types.size(), layers + m_SynchronizeParameters.size()); i++)
        (i < layers ? m_SynchronizeLayers[i].SynchronizeType
                    : m_SynchronizeParameters[i - layers].SynchronizeType) = SynchronizeType(types[i]);
}

}
