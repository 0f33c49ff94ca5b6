/*
 * Declares a wheel and its slices, which refer to each other: the wheel keeps the chosen slice in
 * order to cancel it before the next, and a slice keeps its wheel in order to move under it when
 * it is selected.
 */
#pragma once

#include "engine/view/ui/graphics/Image.h"
#include "framework/ui/inputs/ButtonHelper.h"

class IdSelectItem;

// A wheel of choices, which turns to the one whose key it is given.
class IdSelect : public Qel::NodeHelper
{
public:
    static const FieldTable& Fields();

    void Set(IdSelectItem& item);

    Ref<SceneObject> info;
    Ref<SceneObject> alert;
    Ref<SceneObject> button;

protected:
    Qel::BindDataType bindDataType() const override { return Qel::BindDataType::String; }
    void BindText(std::string_view chosen) override;

private:
    Ref<IdSelectItem> selectItem;
    // The turn last applied, from which the next one starts.
    float angle = 0;
    bool hasRisen = false;
};

class IdSelectItem : public Qel::ButtonHelper
{
public:
    static const FieldTable& Fields();

    void OnCreate() override;
    void Select();
    void Cancel() { Highlight(false); }

    Ref<IdSelect> idSelect;
    Ref<Image> image;
    Color color;
    Color selectColor;
    int32_t angle = 0;
    Ref<SceneObject> title;
    Ref<SceneObject> desc;

private:
    void Highlight(bool on);
};
