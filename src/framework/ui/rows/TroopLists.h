#pragma once

#include "framework/ui/lists/ListHelper.h"
#include "framework/ui/rows/DragListHelper.h"
#include "framework/ui/rows/ItemObjects.h"

#include <functional>

namespace Qel {

// The slots of a troop list: troops, then free slots, then locked ones.
class TroopSlots
{
public:
    static const FieldTable& Fields();

protected:
    using ItemHandler = std::function<void(int32_t place, SceneObject& object, const Json& element)>;
    // Free and locked slots are handed an empty object with the index -1.
    void FillSlots(const Json& array, const Json& data, int32_t total, const SceneObject& troop,
                   SceneObject& parent, const ItemHandler& handle);

    ItemObjects itemList;
    ItemObjects addList;
    ItemObjects errorList;

private:
    Ref<SceneObject> add;
    Ref<SceneObject> error;
    SelectKey numKey;
};

// It lays itself out only at its first bind, as the number of slots never changes.
class TroopListHelper : public ListHelper, public TroopSlots
{
public:
    static const FieldTable& Fields();

protected:
    void BindList(const Json& array) override;

private:
    bool first = true;
};

// Two or more troops can be dragged among each other.
class TroopDragListHelper : public DragListHelper, public TroopSlots
{
public:
    static const FieldTable& Fields();

protected:
    void FillRow(const Json& array) override;
    void Insert(DragItemHelper& moved, size_t place) override;
    void Remove(DragItemHelper& moved) override;

private:
    // Asks for a layout when the ids or positions differ from the last bind's.
    void CheckChange(const Json& array);

    SelectKey idKey;
    SelectKey indexKey;

    std::string signature;
};

}
