#pragma once

#include "engine/view/renderers/LineRenderer.h"
#include "framework/core/interfaces/GameObjects.h"
#include "framework/shell/pool/PoolUse.h"

// Ties a unit to a point, with a line and a marker there.
class LinkNode : public Component
{
public:
    static const FieldTable& Fields();

    Ref<LineRenderer> line;
    float radius = 1;
    Ref<SceneObject> center;

    void Init(Qel::Element& element) { unitElement = &element; }
    void SetSize(float size) const;
    // Detaches the marker, so that it stays while the unit moves.
    void To(Vec3f position);
    void Clear();

    void OnUpdate() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    Qel::PoolRef<Qel::Element> unitElement;
    bool show = false;
};
