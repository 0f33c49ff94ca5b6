/*
 * Makes the four networked view components known to the class registry; it has to run before
 * content that names one of them is loaded.
 */
#include "framework/client/ClientContent.h"

#include "engine/tree/Classes.h"
#include "framework/client/logic/views/AnimatorView.h"
#include "framework/client/logic/views/RigidbodyView.h"
#include "framework/client/logic/views/TransformView.h"

void Qel::ClientContent::Register()
{
    Classes::AddComponent<Corvane::Scripts::TransformView>();
    Classes::AddComponent<Corvane::Scripts::AnimatorView>();
    Classes::AddComponent<Corvane::Logic::RigidbodyView>();
    Classes::AddComponent<Corvane::Logic::Rigidbody2DView>();
}
