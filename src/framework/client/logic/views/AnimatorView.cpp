/*
 * Carries animator values from the agent's copy of an object to the others. On the agent, OnUpdate
 * samples the continuous entries into m_StreamQueue and caches fired triggers, and Send writes the
 * types if they changed, then the queue, then the discrete layers and parameters. Receive reads in
 * that same order, and OnUpdate on the other copies replays the queued samples. The stream names
 * no entries, so a value finds its place only by the order of the two lists and their types.
 */
#include "framework/client/logic/views/AnimatorView.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/motion/Animator.h"

#include <ranges>

namespace Qel::Corvane::Scripts {

namespace {

using AnimatorParameter = AnimatorView::SynchronizedParameter;

// A lazy view that keeps the order of the list. It refers to the vector, so the vector must not
// change while the view is in use.
template <class Entry>
auto EntriesOfType(const std::vector<Entry>& entries, AnimatorView::SynchronizeType type)
{
    return entries | std::views::filter([type](const Entry& entry) { return entry.SynchronizeType == type; });
}

Value GetAnimatorValue(const Animator& animator, const AnimatorParameter& parameter)
{
    if (parameter.Type == AnimatorView::ParameterType::Float)
        return animator.GetFloat(parameter.Name);
    if (parameter.Type == AnimatorView::ParameterType::Int)
        return animator.GetInt(parameter.Name);
    return animator.GetBool(parameter.Name);
}

void SetAnimatorValue(Animator& animator, const AnimatorParameter& parameter, const Value& value)
{
    if (parameter.Type == AnimatorView::ParameterType::Float)
        animator.SetFloat(parameter.Name, value.ToFloat());
    else if (parameter.Type == AnimatorView::ParameterType::Int)
        animator.SetInt(parameter.Name, value.ToInt32());
    else
        animator.SetBool(parameter.Name, value.ToBool());
}

// The kind must match exactly: a whole number does not fit a Float parameter. Bool and Trigger
// both take a Bool.
bool FitsAnimatorValue(const AnimatorParameter& parameter, const Value& value)
{
    if (parameter.Type == AnimatorView::ParameterType::Float)
        return value.IsFloat32();
    if (parameter.Type == AnimatorView::ParameterType::Int)
        return value.IsInteger();
    return value.GetKind() == Value::Kind::Bool;
}

}

// The raised flag makes the next Send begin with the types, and samples or triggers left from an
// earlier binding are dropped. The object must already be held by a shared pointer. cachedFirings
// is kept, so a firing seen before is not taken for a new one.
void AnimatorView::Bind(Logic::NetworkEsse& esse)
{
    m_esse = esse.shared_from_this();
    m_WasSynchronizeTypeChanged = true;
    m_StreamQueue.Reset();
    m_raisedDiscreteTriggersCache.clear();
}

Animator* AnimatorView::BoundAnimator() const
{
    return m_esse ? Object().Find<Animator>() : nullptr;
}

void AnimatorView::OnUpdate()
{
    Animator* animator = BoundAnimator();
    // Until the object has its id, nobody is its agent.
    if (!animator || m_esse->Id() == 0)
        return;
    if (m_esse->IsAgent())
    {
        Sample(*animator);
        return CacheTrigger(*animator);
    }
    animator->rootMotion = false;
    if (m_StreamQueue.HasQueuedObjects())
        Replay(*animator);
}

void AnimatorView::Sample(const Animator& animator)
{
    // What was received before this client became the agent must not be sent on.
    if (m_StreamQueue.HasQueuedObjects())
        m_StreamQueue.Reset();
    // Replay must take the values in exactly this order. With one continuous layer and two
    // continuous parameters, each frame adds three values, the layer's weight first.
    for (const auto& layer : EntriesOfType(m_SynchronizeLayers, SynchronizeType::Continuous))
        m_StreamQueue.SendNext(animator.LayerWeight(layer.LayerIndex));
    for (const auto& parameter : EntriesOfType(m_SynchronizeParameters, SynchronizeType::Continuous))
        m_StreamQueue.SendNext(GetAnimatorValue(animator, parameter));
}

void AnimatorView::Replay(Animator& animator)
{
    for (const auto& layer : EntriesOfType(m_SynchronizeLayers, SynchronizeType::Continuous))
        animator.SetLayerWeight(layer.LayerIndex, m_StreamQueue.ReceiveNext().ToFloat());
    for (const auto& parameter : EntriesOfType(m_SynchronizeParameters, SynchronizeType::Continuous))
        SetAnimatorValue(animator, parameter, m_StreamQueue.ReceiveNext());
}

// At most one a frame. A trigger reads as set for two frames, so each firing is known by its frame.
void AnimatorView::CacheTrigger(const Animator& animator)
{
    for (const auto& parameter : EntriesOfType(m_SynchronizeParameters, SynchronizeType::Discrete))
    {
        const std::optional<int64_t> fired = animator.TriggerFrame(parameter.Name);
        if (parameter.Type != ParameterType::Trigger || !fired)
            continue;
        // A trigger fired in frame 100 is stored with 100. In frame 101 it still reports 100, the
        // exchange returns the same number, and it is skipped. A new firing brings another number
        // and is cached again.
        const auto [cached, isNew] = cachedFirings.try_emplace(parameter.Name, *fired);
        if (!isNew && std::exchange(cached->second, *fired) == *fired)
            continue;
        m_raisedDiscreteTriggersCache.insert(parameter.Name);
        // A second trigger fired in the same frame gets its turn in the next one, where it still
        // reads as set.
        return;
    }
}

void AnimatorView::Send(Logic::StreamWriter& writer, const Logic::MessageInfo&)
{
    const Animator* animator = BoundAnimator();
    if (!animator)
        return;
    if (std::exchange(m_WasSynchronizeTypeChanged, false))
    {
        // The queued samples were taken under the old types, and a receiver that has just learned
        // the new ones would hand them to the wrong entries.
        m_StreamQueue.Reset();
        writer.SendNext(Types());
    }
    m_StreamQueue.Serialize(writer);
    for (const auto& layer : EntriesOfType(m_SynchronizeLayers, SynchronizeType::Discrete))
        writer.SendNext(animator->LayerWeight(layer.LayerIndex));
    for (const auto& parameter : EntriesOfType(m_SynchronizeParameters, SynchronizeType::Discrete))
        writer.SendNext(parameter.Type == ParameterType::Trigger
                            ? m_raisedDiscreteTriggersCache.contains(parameter.Name)
                            : GetAnimatorValue(*animator, parameter));
    // Each cached firing goes out in a single Send. Several firings of one trigger since the last
    // Send count as one, because the cache is a set.
    m_raisedDiscreteTriggersCache.clear();
}

void AnimatorView::Receive(Logic::StreamReader& reader, const Logic::MessageInfo&)
{
    Animator* animator = BoundAnimator();
    if (!animator)
        return;
    // Only the types travel as Bytes, so the kind of the first value tells whether they were sent.
    // They must be applied first, since they decide which entries the rest belongs to.
    if (reader.PeekNext().GetKind() == Value::Kind::Bytes)
        SetTypes(reader.ReceiveNext().BytesView());
    m_StreamQueue.Deserialize(reader);
    ReceiveDiscrete(*animator, reader);
}

void AnimatorView::ReceiveDiscrete(Animator& animator, Logic::StreamReader& reader)
{
    for (const auto& layer : EntriesOfType(m_SynchronizeLayers, SynchronizeType::Discrete))
        animator.SetLayerWeight(layer.LayerIndex, reader.ReceiveNext<float>());
    for (const auto& parameter : EntriesOfType(m_SynchronizeParameters, SynchronizeType::Discrete))
    {
        // A value of the wrong kind means that the two ends no longer agree on the entries.
        // Reading on would give later values to the wrong parameters, so the rest is left alone.
        if (!FitsAnimatorValue(parameter, reader.PeekNext()))
            return;
        const Value& value = reader.ReceiveNext();
        if (parameter.Type != ParameterType::Trigger)
            SetAnimatorValue(animator, parameter, value);
        else if (value.ToBool())
            animator.SetTrigger(parameter.Name);
    }
}

}
