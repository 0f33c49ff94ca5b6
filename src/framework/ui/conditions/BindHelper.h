#pragma once

#include "engine/view/scene/Camera.h"
#include "framework/ui/NodeHelper.h"

namespace Qel {

// Keeps its element where an object of the scene is seen.
class BindHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnLateUpdate() override;
    void Refresh();
    // Follows that object from now on.
    void SetObj(::SceneObject* object);
    ::SceneObject* GetObj() const { return obj.Get(); }

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override { allow = value != invert; }

private:
    Ref<::Camera> Camera;
    Ref<::SceneObject> obj;
    bool scale = false;
    bool invert = false;
    float number = 0;
    float max = 0;

    bool allow = false;
};

}
