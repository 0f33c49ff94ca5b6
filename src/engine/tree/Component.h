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

// One behaviour of a scene object. The constructor sets up the members, so data may be set before anything
// else runs; OnCreate comes at the first activation. Overriding a per-frame callback is what subscribes to
// it.
class Component : public Referable
{
public:
    // Once, when first active in the hierarchy: inside the creating call, or at a later activation.
    virtual void OnCreate() {}
    // Whenever it becomes active or inactive in the hierarchy.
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
    // Notifications from the application, also to objects that are kept across scenes.
    virtual void OnFocus(bool /*focused*/) {}
    virtual void OnPause(bool /*paused*/) {}
    virtual void OnQuit() {}
    // While drawing, for overlays.
    virtual void OnImmediateGui() {}

    SceneObject& Object() const { return *object; }
    const ComponentType& Type() const { return *type; }
    bool IsActive() const { return enabled; }
    // Lower numbers are called first in a frame: kept objects, then the others by first activation.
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
    // Ends timed calls, routines, tasks and the callbacks guarded by `life`, so that nothing of one use from
    // a pool acts on the next. SceneObject::EndPendingWork does it for a whole object, with its tweens.
    void EndPendingWork();

    // Guards the callbacks that others keep of this component, until OnDestroy or EndPendingWork.
    Lifetime life;
    // Guards a callback that is wired once and must survive trips through a pool, such as a button's click.
    template <class F>
    auto UntilDestroyed(F callback) const
    {
        return GuardedBy(GetHandle(), std::move(callback));
    }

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
