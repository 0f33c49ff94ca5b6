#pragma once

#include "engine/tree/entities/OwnedEntity.h"
#include "framework/ui/lists/MultipleListHelper.h"
#include "screens/widgets/relations/RelationItem.h"

namespace Qel {

// A graph of items and directed lines that can be panned, zoomed and edited. In edit mode Control and a click
// makes an item, Control and a drag from an item makes a line, a drag moves an item, and a right click
// deletes. Items and canvas are mirrored as entities, so that running arrows follow them.
class RelationManager : public Component
{
public:
    static const FieldTable& Fields();

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    // Of the canvas, in pixels. The view follows in the next frame.
    Vec3f GetPosition() const;
    void SetPosition(Vec3f position);
    float GetScale() const;
    void SetScale(float value);
    // To the middle of the screen.
    void Zero();
    // Moves the canvas by `p`.
    void Refresh() { SetPosition(GetPosition() + p); }
    // All lines.
    void StartUp();
    void Stop();

    // The pointer in units of the canvas, on its grid of 10.
    Vec3f GetInputPosition() const;

    bool edit = false;
    float scale = 1;
    float maxScale = 2;
    float minScale = 0.5f;
    Ref<RelationItem> Item;
    Ref<RelationLine> Line;
    Ref<SceneObject> body;
    Ref<SceneObject> itemBody;
    Ref<SceneObject> lineBody;
    std::vector<Ref<RelationItem>> itemList;
    Ref<MultipleListHelper> helper;
    Vec3f p;

private:
    enum class Status
    {
        None,
        Move,
        Select
    };

    void HandleNone();
    void HandleItem(RelationItem& item);
    void HandleMove();
    void HandleSelect();
    void ZoomAndPan();
    void MakeItem();
    template <class T>
    T* MakeAtPointer(const Ref<T>& original, const Ref<SceneObject>& parent);

    OwnedEntity entity;
    Status status = Status::None;
    Ref<RelationItem> lastItem;
    Ref<RelationLine> lastLine;
    bool touch = false; // the button went down on lastItem and is still held
};

}
