/*
 * Declares a node that tints the Graphic beside it, by a text key or by a bool.
 */
#pragma once

#include "engine/base/maths/Color.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Graphic;

namespace Qel {

// The colour of the picture or text beside it, chosen by a key.
class SelectColorHelper : public NodeHelper
{
public:
    struct SelectColorItem
    {
        static const FieldTable& Fields();

        std::string key;
        Color color;
    };

    static const FieldTable& Fields();

    void SetColor(Color color);
    void Enabled() { SetColor(originColor); }
    void Disabled() { SetColor(disableColor); }

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override;
    // The declared type is String, yet a bool has its own path: the list and defaultColor play no
    // part in it.
    void BindBool(bool value) override { value ? Enabled() : Disabled(); }

private:
    // Differs from originColor only in the last component, 0.4 against 1.
    Color disableColor = {255, 255, 255, 0.4f};
    Color originColor = {255, 255, 255, 1};
    Color defaultColor;
    std::vector<SelectColorItem> list;

    Beside<::Graphic> graphic;
};

}
