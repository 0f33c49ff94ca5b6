#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"
#include "framework/client/logic/streams/StreamQueue.h"
#include "framework/client/logic/sync/NetworkEsse.h"

class Animator;

namespace Qel::Corvane::Scripts {

// Synchronises layer weights and parameters of the Animator beside it. The game's InitSync calls Bind and
// AttachObservable; until then it does nothing. Both ends must list the same entries.
class AnimatorView final : public Component, public Logic::GameObservable
{
public:
    enum class ParameterType : int32_t
    {
        Float = 1,
        Int = 3,
        Bool = 4,
        Trigger = 9
    };
    enum class SynchronizeType : int32_t
    {
        Disabled,
        Discrete,  // sent once a tick
        Continuous // sampled in each frame, and replayed frame by frame
    };
    struct SynchronizedParameter
    {
        static const FieldTable& Fields();

        ParameterType Type = ParameterType::Float;
        AnimatorView::SynchronizeType SynchronizeType = AnimatorView::SynchronizeType::Disabled;
        std::string Name;
    };
    struct SynchronizedLayer
    {
        static const FieldTable& Fields();

        AnimatorView::SynchronizeType SynchronizeType = AnimatorView::SynchronizeType::Disabled;
        int32_t LayerIndex = 0;
    };

    static const FieldTable& Fields();

    void Bind(Logic::NetworkEsse& esse);
    // Both add an entry, or change how an existing one is synchronised.
    void SetLayerSynchronized(int32_t layerIndex, SynchronizeType type);
    void SetParameterSynchronized(const std::string& name, ParameterType type,
                                  SynchronizeType synchronizeType);
    SynchronizeType GetLayerSynchronizeType(int32_t layerIndex) const;
    SynchronizeType GetParameterSynchronizeType(std::string_view name) const;
    bool DoesLayerSynchronizeTypeExist(int32_t layerIndex) const;
    bool DoesParameterSynchronizeTypeExist(std::string_view name) const;
    std::vector<SynchronizedLayer>& GetSynchronizedLayers() { return m_SynchronizeLayers; }
    std::vector<SynchronizedParameter>& GetSynchronizedParameters() { return m_SynchronizeParameters; }

    void Send(Logic::StreamWriter& writer, const Logic::MessageInfo& info) override;
    void Receive(Logic::StreamReader& reader, const Logic::MessageInfo& info) override;
    void OnUpdate() override;

private:
    static constexpr int samplesASecond = 120;

    // None while the view is not bound.
    Animator* BoundAnimator() const;
    void Sample(const Animator& animator);
    void Replay(Animator& animator);
    void CacheTrigger(const Animator& animator);
    void ReceiveDiscrete(Animator& animator, Logic::StreamReader& reader);
    Value Types() const;
    void SetTypes(std::span<const uint8_t> types);

    std::vector<SynchronizedParameter> m_SynchronizeParameters;
    std::vector<SynchronizedLayer> m_SynchronizeLayers;
    Logic::StreamQueue m_StreamQueue{samplesASecond};
    bool m_WasSynchronizeTypeChanged = true;
    Logic::EssePtr m_esse;
    std::set<std::string> m_raisedDiscreteTriggersCache;
    std::map<std::string, int64_t> cachedFirings; // the frame of each trigger's last firing that was cached
};
std::span<const EnumName> NamesOf(AnimatorView::ParameterType);
std::span<const EnumName> NamesOf(AnimatorView::SynchronizeType);

}
