#pragma once

#include "engine/view/ui/PointerHandler.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

#include <optional>

class Rect;

namespace Qel {

class DragListHelper;

// An item of a DragListHelper. It glides to its slot, and reports Select when it is picked up.
class DragItemHelper : public NodeHelper, public PointerHandler
{
public:
    static const FieldTable& Fields();

    void OnInit(DragListHelper* list);
    // A new slot; ignored while it is dragged.
    void OnChange(Vec2f newSlot);
    void OnChange(int32_t newIndex);
    void OnClear() { Emit(UIEvent::Del); }
    Rect& Box();
    Vec2f Slot() const { return slot; }

    int Takes() const override { return PointerHandler::Drag; }
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;
    void OnUpdate() override;

private:
    bool allowDrag = false;
    Ref<Rect> rectTransform;

    Ref<DragListHelper> parent;
    std::optional<int> finger; // that drags it
    Vec2f slot;
    Vec3f startP;
    float timeLeft = 0;
};

}
