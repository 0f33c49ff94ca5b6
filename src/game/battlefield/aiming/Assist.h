#pragma once

#include "engine/tree/Component.h"
#include "engine/tree/entities/EntityWorld.h"
#include "framework/core/interfaces/GameObjects.h"

#include <span>

class FieldTable;

// Looks at what is above a control, and places new controls. The scene must add CastColliderSystem.
class Assist : public Component
{
public:
    enum class Status
    {
        None,
        Ready,
        Wait
    };

    static const FieldTable& Fields();

    void Init(Qel::Control& control) { self = &control; }
    // Casts the ray in the next frame, and passes its hits to Find in the one after.
    void StartPut(std::string_view /*name*/) { status = Status::Ready; }
    static void Put(std::string_view name, Vec3f position);
    virtual void Find(std::span<const Entity> /*list*/) {}

    void OnUpdate() override;

private:
    void Check();

    Ref<Qel::Control> self;
    Status status = Status::None;
};
