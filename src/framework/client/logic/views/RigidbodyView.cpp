/*
 * Writes and reads the velocities of a physics body, in two or three dimensions, through the one
 * visitor EachVelocity. Sending and receiving therefore pass the same fields in the same order,
 * linear before angular. The stream does not say which were sent, so rigidBodyParam must be equal
 * on both ends.
 */
#include "framework/client/logic/views/RigidbodyView.h"

#include "engine/tree/SceneObject.h"

namespace Qel::Corvane::Logic {

std::span<const EnumName> NamesOf(RigidBodyParam)
{
    static constexpr EnumName names[] = {
        {0, "Off"}, {1, "OnlyVelocity"}, {2, "OnlyAngularVelocity"}, {3, "All"}};
    return names;
}

template <class Body>
const FieldTable& BodyView<Body>::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BodyView>(std::same_as<Body, Rigidbody> ? "RigidbodyView" : "Rigidbody2DView")
            .Add("rigidBodyParam", &BodyView::rigidBodyParam, "Which velocities are synchronised");
    return table;
}

// The visitor gets a reference to the body's own field, which lets Receive assign to it. With Off
// nothing is visited.
template <class Body>
template <class Visit>
void BodyView<Body>::EachVelocity(Visit visit)
{
    const Ref<Body> body = Object().template Find<Body>();
    if (rigidBodyParam == RigidBodyParam::OnlyVelocity || rigidBodyParam == RigidBodyParam::All)
        visit(body->velocity);
    if (rigidBodyParam == RigidBodyParam::OnlyAngularVelocity || rigidBodyParam == RigidBodyParam::All)
        visit(body->angularVelocity);
}

template <class Body>
void BodyView<Body>::Send(StreamWriter& writer, const MessageInfo&)
{
    EachVelocity([&](const auto& velocity) { writer.Serialize(velocity); });
}

template <class Body>
void BodyView<Body>::Receive(StreamReader& reader, const MessageInfo&)
{
    EachVelocity([&]<class T>(T& velocity) { velocity = reader.ReceiveNext<T>(); });
}

// The member templates are defined in this file, so another body type needs its own line here.
template class BodyView<Rigidbody>;
template class BodyView<Rigidbody2D>;

}
