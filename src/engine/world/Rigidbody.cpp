/*
 * Lists the stored values of both kinds of body by name, member and description. Each table is
 * built at the first call of its Fields, and later calls return the same one.
 */
#include "engine/world/Rigidbody.h"

const FieldTable& Rigidbody::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Rigidbody>("Rigidbody")
            .Add("velocity", &Rigidbody::velocity, "Units a second")
            .Add("angularVelocity", &Rigidbody::angularVelocity, "The turn a second about each axis")
            .Add("isKinematic", &Rigidbody::isKinematic, "Only code moves it")
            .Add("useGravity", &Rigidbody::useGravity, "Gravity is meant to act on it")
            .Add("drag", &Rigidbody::drag, "How strongly it is meant to slow down")
            .Add("freezeRotation", &Rigidbody::freezeRotation, "It is meant not to turn");
    return table;
}

// Rigidbody2D does not derive from Rigidbody, so it needs a table of its own. Its turn is a single
// number.
const FieldTable& Rigidbody2D::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Rigidbody2D>("Rigidbody2D")
            .Add("velocity", &Rigidbody2D::velocity, "Units a second")
            .Add("angularVelocity", &Rigidbody2D::angularVelocity, "Degrees a second");
    return table;
}
