#pragma once

#include "engine/base/Lifetime.h"
#include "engine/base/Ref.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

class Routine;
class RoutineRun;
class SceneObject;
struct ComponentType;

// What a scene object can do. The constructor makes the own members, so data may be set before anything else
// runs; OnCreate comes at the first activation. Overriding a per-frame callback is what subscribes to it.
class Component : public Referable
{
public:
    // Once, when first active in the hierarchy: inside the creating call, or at a later activation.
    virtual void OnCreate() {}
    // On each change of effective activity.
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    // Once, before the first per-frame call, never inside the creating call.
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    // Once, if OnCreate ran.
    virtual void OnDestroy() {}
    // After content, or a copy, has set its fields; also while inactive.
    virtual void OnFieldsSet() {}
    // The object got another parent or another place among its siblings.
    virtual void OnParentChange(bool /*stayedInWorld*/) {}
    // Notices to the whole process, also on kept objects.
    virtual void OnFocus(bool /*focused*/) {}
    virtual void OnPause(bool /*paused*/) {}
    virtual void OnQuit() {}
    // While drawing, for overlays.
    virtual void OnImmediateGui() {}

    SceneObject& Object() const { return *object; }
    const ComponentType& Type() const { return *type; }
    bool IsActive() const { return enabled; }
    // The lower goes first in a frame: kept objects, then by first activation.
    uint64_t CallOrder() const;

    // Timed calls run on scaled time, also while the object is inactive, and end with the component. Several
    // may be pending under one name; a delay of 0 runs in the next timed pass.
    void CallLater(std::string_view name, float seconds, std::function<void()> call);
    void CallRepeating(std::string_view name, float firstSeconds, float period, std::function<void()> call);
    void CancelCalls(std::string_view name);
    void CancelAllCalls();
    bool HasCalls(std::string_view name) const;

    // Its first step runs inside this call, then one a frame, also while the object is inactive. It ends by
    // itself, by the returned handle or with the component.
    std::shared_ptr<RoutineRun> StartRoutine(Routine routine);
    // Before the object goes back to a pool: no timed call, routine or task may act on its next life.
    void EndPendingWork();

    // Guards the callbacks that others keep of this component; ended after OnDestroy.
    Lifetime life;

private:
    friend class ObjectTree;

    SceneObject* object = nullptr;
    const ComponentType* type = nullptr;
    uint64_t order = 0; // of first activation
    bool created = false;
    bool enabled = false;
    bool started = false;
    bool ended = false;
};
