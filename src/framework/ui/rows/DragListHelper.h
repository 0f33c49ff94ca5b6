#pragma once

#include "framework/core/geometry/EaseType.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/rows/DragItemHelper.h"

namespace Qel {

class DragExitHelper;

// A row that the player reorders by dragging. It is centred in its box, and position 0 is at the left or the
// bottom. The dropped item reports its old index as a change, under its new index.
class DragListHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    // Lays the row out.
    void Refresh();
    // The length that the items share with "isFull".
    void RefreshWidthHeight(float width, float height);

    // For the items. False if nothing may be dragged now.
    bool StartDrag(int32_t place);
    // Where the pointer takes an item, in the world.
    Vec3f DraggedPosition(Vec3f position, Vec2f pointer);
    // The dragged item is at this point of the list.
    void Check(Vec2f point);
    void EndDrag();

    EaseType easeType = EaseType::linear;
    float time = 0;

protected:
    BindDataType bindDataType() const override { return BindDataType::List; }
    void BindList(const Json& array) final;
    // Makes "list" hold the items of the array, and sets isChange if the row must be laid out.
    virtual void FillRow(const Json& array);
    virtual void Insert(DragItemHelper& moved, size_t place);
    virtual void Remove(DragItemHelper& moved);
    void ItemHandle(int32_t place, SceneObject& object, const Json& element);

    Ref<SceneObject> item;
    Ref<SceneObject> content;
    int32_t num = 0;
    bool allowDrag = false;

    std::vector<Ref<DragItemHelper>> list;
    size_t itemNum = 0; // the others are fillers
    bool isChange = false;
    NeededSettings needed;

private:
    using Axis = float Vec2f::*;

    Rect& Box();
    DragItemHelper* MakeItem(const Ref<SceneObject>& source, std::string_view setting);
    void DestroyFrom(size_t place);
    void LayOut(Axis axis);
    float HoldInRow(Axis axis, float offset);
    bool Out(Vec2f point);
    bool In(DragItemHelper& other, Vec2f point) const;
    bool Exit(Vec2f point) const;

    bool vertical = false;
    bool horizontal = false;
    bool allowOut = false;
    Ref<SceneObject> empty;
    int32_t space = 0;
    bool isAuto = false;
    bool isFull = false;
    Ref<Rect> rectTransform;
    Ref<DragExitHelper> exit;

    Vec2f fullSize;
    Ref<DragItemHelper> currentItem; // while it is dragged
    int32_t tmpIndex = -1;           // where it was picked up
    bool isOut = false;
    std::optional<Json> waiting; // bound during the drag
};

}
