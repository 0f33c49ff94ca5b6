/*
 * Runs a graph on a canvas that is panned and zoomed, and edits it in edit mode. Each frame
 * OnUpdate calls the handler of the current status; HandleNone and HandleItem begin a gesture,
 * HandleMove and HandleSelect carry it on until the button is released. Pan and zoom get their
 * turn when no gesture is running and lastItem is empty. The position and scale of the canvas live
 * in the transform of an entity, and ZoomAndPan copies them to the body; without that entity the
 * setters do nothing.
 */
#include "screens/widgets/relations/RelationManager.h"

#include "engine/tree/entities/EntityTransforms.h"
#include "engine/view/input/Input.h"
#include "engine/view/ui/Pointer.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/geometry/ModelTools.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/lists/MultipleItemHelper.h"

namespace Qel {

namespace {

template <class T>
T* UnderPointer()
{
    // Just the front hit is asked for a T, so whatever covers an item or line also hides it from
    // the pointer.
    const auto hits = Pointer::Raycast(Input::MousePosition());
    return hits.empty() ? nullptr : hits.front().object->Find<T>();
}

bool IsControlClick()
{
    return Input::IsKeyHeld(Key::Control) && Input::IsButtonDown(0);
}

LocalTransform* PlaceOf(const OwnedEntity& entity)
{
    return entity ? ObjectService::EntityManager().Find<LocalTransform>(entity) : nullptr;
}

}

const FieldTable& RelationManager::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RelationManager>("RelationManager")
            .Add("edit", &RelationManager::edit, "The pointer makes, moves and deletes")
            .Add("scale", &RelationManager::scale, "The zoom at the start")
            .Add("maxScale", &RelationManager::maxScale, "The largest zoom")
            .Add("minScale", &RelationManager::minScale, "The smallest zoom")
            .Add("Item", &RelationManager::Item, "Copied for each new item")
            .Add("Line", &RelationManager::Line, "Copied for each new line")
            .Add("body", &RelationManager::body, "What is panned and zoomed")
            .Add("itemBody", &RelationManager::itemBody, "The parent of the items")
            .Add("lineBody", &RelationManager::lineBody, "The parent of the lines")
            .Add("itemList", &RelationManager::itemList, "The items")
            .Add("helper", &RelationManager::helper, "The list that binds the items")
            .Add("p", &RelationManager::p, "What Refresh moves the canvas by");
    return table;
}

void RelationManager::OnEnable()
{
    if (!body || !(entity = OwnedEntity::Create()))
        return;
    // The entity takes over where the body stands now and the zoom from the field, before the
    // items are hung below it.
    ObjectService::EntityManager().Set(entity, LocalTransform{body->Position(), scale});
    ObjectService::EntityManager().Set(entity, LocalToWorld{});
    for (const auto& item : itemList)
        if (item)
            item->SetParent(entity);
}

void RelationManager::OnDisable()
{
    entity.Reset();
    // An item destroyed elsewhere leaves an empty Ref in the list, so the loops over itemList test
    // each one.
    for (const auto& item : itemList)
        if (item)
        {
            item->DestroyEntity();
            item->Off();
        }
}

void RelationManager::OnUpdate()
{
    if (!body)
        return;
    if (edit)
    {
        switch (status)
        {
        case Status::None:
            HandleNone();
            break;
        case Status::Move:
            HandleMove();
            break;
        case Status::Select:
            HandleSelect();
            break;
        }
        // A gesture that is still running holds the canvas still.
        if (status != Status::None)
            return;
    }
    if (!lastItem && entity)
        ZoomAndPan();
}

void RelationManager::ZoomAndPan()
{
    const SystemInput& input = SystemInput::Get();
    // SetScale writes to the entity alone, so the field is brought up to date before the step is
    // added.
    scale = GetScale();
    if (input.si != 0)
    {
        const float wanted = scale + input.si / 10;
        scale = std::max(minScale, std::min(wanted, maxScale));
        // A step past a limit ends the frame here: from 1.95 a step of 0.1 wants 2.05, which
        // maxScale cuts to 2, and neither zoom nor pan is applied. The entity keeps 1.95, and the
        // next frame reads it back.
        if (scale != wanted)
            return;
        SetScale(scale);
        body->SetLocalScale({scale, scale, scale});
    }
    // This also runs without input, which is how a position set by Zero or Refresh reaches the
    // body.
    SetPosition(GetPosition() + Vec3f{input.sx, input.sy, 0});
    body->SetPosition(GetPosition());
}

void RelationManager::HandleNone()
{
    if (auto* item = UnderPointer<RelationItem>())
        return HandleItem(*item);

    RelationLine* line = UnderPointer<RelationLine>();
    // The highlight goes as soon as the pointer is on another line or on none.
    if (lastLine && lastLine.Get() != line)
        lastLine->Select(false);
    lastLine = line;
    if (line)
    {
        line->Select(true);
        if (Input::IsButtonDown(1))
            line->Clear();
        return;
    }
    // While a press that began on an item is held, lastItem stays set even when the pointer has
    // slid off it. That keeps OnUpdate from panning, also for a locked item, which has no Move
    // status to do so.
    if (!touch || Input::IsButtonUp(0))
    {
        lastItem = nullptr;
        touch = false;
    }
    if (IsControlClick())
        MakeItem();
}

void RelationManager::HandleItem(RelationItem& item)
{
    lastItem = &item;
    touch = touch && Input::IsButtonHeld(0);
    // Control has to be tested first: such a click is also a press of button 0 and would otherwise
    // start a move.
    if (IsControlClick())
    {
        if (lastLine)
            lastLine->Select(false);
        lastLine = MakeAtPointer(Line, lineBody);
        if (!lastLine)
            return;
        // The line has one end so far and is in no item's list. HandleSelect adds it to both lists
        // or clears it.
        lastLine->start = &item;
        status = Status::Select;
    }
    else if (Input::IsButtonDown(0))
    {
        touch = true;
        status = item.lockFixed ? Status::None : Status::Move;
    }
    else if (Input::IsButtonDown(1) && !item.lockFixed)
    {
        // The item leaves the list and the helper while it is still alive, because Clear destroys
        // it and `item` must not be used after that.
        std::erase_if(itemList, [&item](const auto& listed) { return listed.Get() == &item; });
        if (helper)
            helper->RemoveSlot(item.Object().Find<MultipleItemHelper>());
        item.Clear();
    }
}

void RelationManager::HandleMove()
{
    // The item may be destroyed during the drag. The release below must still end the gesture.
    if (lastItem)
    {
        lastItem->SetPosition(GetInputPosition());
        lastItem->UpdateLine();
    }
    if (Input::IsButtonHeld(0))
        return;
    status = Status::None;
    touch = false;
}

void RelationManager::HandleSelect()
{
    const bool released = !Input::IsButtonHeld(0);
    // Set before the first return, so that the gesture also ends when its line has been destroyed.
    if (released || !lastLine)
        status = Status::None;
    if (!lastLine)
        return;

    RelationLine& line = *lastLine;
    line.end = UnderPointer<RelationItem>();
    if (line.end)
        line.UpdatePosition();
    else
    {
        // Without an item under the pointer the line does not run and its end follows the mouse.
        // This undoes the division in GetInputPosition: with the body at 100, a combined scale of
        // 2 and a pointer at 50 units, the end is at pixel 200.
        line.Stop();
        // Lines are laid out in pixels.
        line.UpdatePosition(body->Position() + GetInputPosition() * SystemInput::Get().scale * GetScale());
    }
    if (!released)
        return;
    // Released over empty canvas, or with the first item gone, the line is dropped.
    if (!line.start || !line.end)
        return line.Clear();
    line.start->AddLine(line);
    line.end->AddLine(line);
}

void RelationManager::MakeItem()
{
    lastItem = MakeAtPointer(Item, itemBody);
    if (!lastItem)
        return;
    itemList.push_back(lastItem);
    // Without an entity the item waits for OnEnable, which gives a parent to all that are listed.
    if (entity)
        lastItem->SetParent(entity);
    if (auto* slot = lastItem->Object().Find<MultipleItemHelper>(); slot && helper)
        helper->AddSlot(*slot);
}

// Copies the original below the parent, at the pointer's place on the grid, and switches the copy
// on. Gives null without an original, which callers must test.
template <class T>
T* RelationManager::MakeAtPointer(const Ref<T>& original, const Ref<SceneObject>& parent)
{
    if (!original)
        return nullptr;
    SceneObject& made = *ModelTools::Create(original->Object(), parent.Get());
    made.SetLocalPosition(GetInputPosition());
    made.SetActive(true);
    T* part = made.FindOrAdd<T>();
    if constexpr (std::same_as<T, RelationLine>)
        part->relation = this;
    return part;
}

Vec3f RelationManager::GetInputPosition() const
{
    const auto snap = [](float value) { return std::floor(value / 10) * 10; };
    const Vec2f mouse = Input::MousePosition();
    // Snapped in pixels first and in canvas units after: with the mouse at 237, the body at 100
    // and a combined scale of 1.5, 230 - 100 = 130 becomes 86.7 and then 80. Floor rounds down
    // below zero too, so -3 gives -10.
    const Vec3f way =
        (Vec3f{snap(mouse.x), snap(mouse.y), 0} - body->Position()) / (SystemInput::Get().scale * GetScale());
    return {snap(way.x), snap(way.y), snap(way.z)};
}

Vec3f RelationManager::GetPosition() const
{
    const LocalTransform* place = PlaceOf(entity);
    return place ? place->position : Vec3f{};
}

void RelationManager::SetPosition(Vec3f position)
{
    if (LocalTransform* place = PlaceOf(entity))
        place->position = position;
}

float RelationManager::GetScale() const
{
    const LocalTransform* place = PlaceOf(entity);
    return place ? place->scale : scale;
}

void RelationManager::SetScale(float value)
{
    if (LocalTransform* place = PlaceOf(entity))
        place->scale = value;
}

void RelationManager::Zero()
{
    SetPosition(MathTools::ToUIVector3(SystemInput::Get().screenCenter));
}

// The manager keeps no list of lines and reaches them through the items.
void RelationManager::StartUp()
{
    for (const auto& item : itemList)
        if (item)
            item->StartUp();
}

void RelationManager::Stop()
{
    for (const auto& item : itemList)
        if (item)
            item->Stop();
}

}
