#pragma once

#include "engine/world/Rigidbody.h"
#include "framework/client/logic/sync/SyncListeners.h"

namespace Qel::Corvane::Logic {

enum class RigidBodyParam : uint8_t
{
    Off,
    OnlyVelocity,
    OnlyAngularVelocity,
    All
};
std::span<const EnumName> NamesOf(RigidBodyParam);

// Synchronises the velocities of the body beside it. The game's InitSync attaches it. A 3-D vector travels
// like a position, so its y is lost.
template <class Body>
class BodyView final : public Component, public GameObservable
{
public:
    static const FieldTable& Fields();

    RigidBodyParam rigidBodyParam = RigidBodyParam::All;

    void Bind(NetworkEsse& /*esse*/) {}
    void Send(StreamWriter& writer, const MessageInfo& info) override;
    void Receive(StreamReader& reader, const MessageInfo& info) override;

private:
    template <class Visit>
    void EachVelocity(Visit visit);
};

using RigidbodyView = BodyView<Rigidbody>;
using Rigidbody2DView = BodyView<Rigidbody2D>;
extern template class BodyView<Rigidbody>;
extern template class BodyView<Rigidbody2D>;

}
