/*
 * Turns a wheel to a chosen slice and highlights that slice. A bound key is looked up among the
 * child nodes, and the slice found there goes to Set(), which cancels the old choice, selects the
 * new one, switches the surrounding parts and starts the tweens. The slice does its own
 * highlighting and moves itself under the wheel.
 */
#include "screens/widgets/IdSelect.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/motion/Tweens.h"

namespace {

// The parts are optional: one that is not set is passed over.
void SetShown(const Ref<SceneObject>& object, bool shown)
{
    if (object)
        object->SetActive(shown);
}

}

const FieldTable& IdSelect::Fields()
{
    static const FieldTable table = FieldTable::Of<IdSelect>("IdSelect")
                                        .Base<NodeHelper>()
                                        .Add("info", &IdSelect::info, "Shown once something is chosen")
                                        .Add("alert", &IdSelect::alert, "Shown until then")
                                        .Add("button", &IdSelect::button, "Confirms the choice");
    return table;
}

void IdSelect::BindText(std::string_view chosen)
{
    // The first node with the key decides, even if it has no IdSelectItem. A key that no node has
    // leaves the earlier choice standing.
    for (const auto& node : child)
        if (node && node->key == chosen)
        {
            if (auto* item = node->Object().Find<IdSelectItem>())
                Set(*item);
            return;
        }
}

void IdSelect::Set(IdSelectItem& item)
{
    // Cancel comes before Select, so that choosing the same slice twice leaves it highlighted.
    if (selectItem)
        selectItem->Cancel();
    selectItem = &item;
    item.Select();
    SetShown(alert, false);
    SetShown(button, true);
    SetShown(info, true);

    // The move belongs to the first choice. Once it has ended, hasRisen keeps later choices from
    // moving the wheel again.
    if (!hasRisen)
        Tweens::Start(Object(),
                      {.from = -50,
                       .to = -200,
                       .time = 0.5f,
                       .onStep = life.Guard([this](float y) { Object().SetLocalPosition({0, y, 0}); }),
                       .onEnd = life.Guard([this] { hasRisen = true; })});
    // Starts from the angle last applied, so a choice made in mid-turn goes on from where the
    // wheel stands. The values are plain numbers without wrapping: from 300 to 0 it turns back
    // through 300, not on through 60.
    Tweens::Start(Object(),
                  {.from = angle, .to = float(item.angle), .onStep = life.Guard([this](float turned) {
                       angle = turned;
                       Object().SetRotation(FromEuler({0, 0, angle}));
                   })});
}

const FieldTable& IdSelectItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<IdSelectItem>("IdSelectItem")
            .Base<ButtonHelper>()
            .Add("idSelect", &IdSelectItem::idSelect, "Its wheel")
            .Add("image", &IdSelectItem::image, "Its slice of the wheel; clicks count where it is visible")
            .Add("color", &IdSelectItem::color, "Of the slice")
            .Add("selectColor", &IdSelectItem::selectColor, "Of the slice while it is chosen")
            .Add("angle", &IdSelectItem::angle, "The turn of the wheel that brings it to the front")
            .Add("title", &IdSelectItem::title, "Shown while it is chosen")
            .Add("desc", &IdSelectItem::desc, "Shown while it is chosen");
    return table;
}

void IdSelectItem::OnCreate()
{
    if (image)
        image->SetHitAlpha(0.1f);
}

void IdSelectItem::Select()
{
    Highlight(true);
    if (!idSelect)
        return;
    // The parent is set first, so that the child count is taken with the slice already under the
    // wheel and the index puts it behind its siblings.
    Object().SetParent(&idSelect->Object());
    Object().SetSiblingIndex(idSelect->Object().ChildCount());
}

void IdSelectItem::Highlight(bool on)
{
    if (image)
        image->SetColor(on ? selectColor : color);
    // The scale is set outright and not multiplied by the present one, so repeated calls do not
    // add up.
    Object().SetLocalScale(Vec3f{1, 1, 1} * (on ? 1.1f : 1.0f));
    SetShown(title, on);
    SetShown(desc, on);
}
