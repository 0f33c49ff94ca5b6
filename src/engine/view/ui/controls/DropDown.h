#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/view/ui/controls/UiControl.h"

#include <string>
#include <vector>

class Label;

// One of several texts, chosen from a list that opens at a click and closes at the next.
class DropDown final : public UiControl
{
public:
    static const FieldTable& Fields();

    const std::vector<std::string>& Options() const { return options; }
    // Both silent: only the player's choice is told.
    void SetOptions(std::vector<std::string> texts);
    void SetValue(int32_t index);
    int32_t Value() const { return value; }
    Signal<int32_t> changed;

    bool IsOpen() const { return isOpen; }
    void Open();
    void Close();
    bool IsBack() const override { return isOpen; }

    void OnClick(const PointerEvent&) override;
    void OnEnable() override;
    void OnDisable() override { Close(); }
    void OnFieldsSet() override { ShowCaption(); }
    void OnUpdate() override;

private:
    void Choose(int32_t index);
    void FillRow(int32_t index);
    void ShowCaption();

    std::vector<std::string> options;
    int32_t value = 0;
    Ref<Label> caption;
    Ref<SceneObject> list;
    Ref<SceneObject> row;

    std::vector<Ref<SceneObject>> rows;
    bool isOpen = false;
};
