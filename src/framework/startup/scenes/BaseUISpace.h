#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/run/Task.h"
#include "engine/tree/Component.h"
#include "framework/ui/NodeHelper.h"

#include <memory>
#include <string>

namespace Qel {

class BasePage;
class SystemEvents;

// Starts the interface of a scene: once the program is ready for it, it makes the page, ties it to the rest
// of the program and binds the scene's widgets. The scenes' own spaces override the steps.
class BaseUISpace : public Component
{
public:
    BaseUISpace();
    ~BaseUISpace() override;
    static const FieldTable& Fields();

    std::string sceneName;
    Ref<NodeHelper> Node;
    bool needLogin = true;
    bool needProject = false;
    std::string pageProject;

    // None until the program is ready.
    BasePage* Page() const { return page.get(); }

    // What the page asks of the program, such as AuthLogin; null until the program is ready.
    SystemEvents* Events() const { return events.get(); }

    // The page has finished loading its interface.
    void UiFinish() { OnUiFinishEvent.Raise(); }
    Signal<> OnUiFinishEvent;

    // For the game that runs in the scene.
    virtual void OnInit() {}
    virtual void OnConnect() {}
    virtual void OnReconnect() {}
    virtual void StartPlay() {}
    virtual void EndPlay() {}

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

protected:
    virtual std::unique_ptr<BasePage> InitPage();
    // Before the program knows the page.
    virtual void InitBefore() {}
    // After the page's logic was made, before the widgets are bound.
    virtual void InitAfter() {}

private:
    Task<> Start();
    void MakePage();
    void AfterFlow();

    std::unique_ptr<BasePage> page;
    std::unique_ptr<SystemEvents> events;
};

}
