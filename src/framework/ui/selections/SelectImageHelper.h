/*
 * Declares a node that gives the graphic beside it a picture by text and a colour by bool; the two
 * paths are separate, so a bool sets no picture and a text sets no colour.
 */
#pragma once

#include "engine/base/maths/Color.h"
#include "engine/view/art/Sprite.h"
#include "engine/view/art/Texture.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Graphic;

namespace Qel {

// The picture beside it, chosen by a key.
class SelectImageHelper : public NodeHelper
{
public:
    struct SelectImageItem
    {
        static const FieldTable& Fields();

        std::string key;
        // Which of the two is used depends on raw, so the other one can stay empty.
        Ref<Sprite> image;
        Ref<Texture> texture;
    };

    static const FieldTable& Fields();

    void Enabled();
    void Disabled();

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override;
    void BindBool(bool value) override { value ? Enabled() : Disabled(); }

private:
    Color disableColor = {255, 255, 255, 0.4f};
    Color originColor = {255, 255, 255, 1};
    std::vector<SelectImageItem> list;
    // Has no effect while raw is true.
    Ref<Sprite> other;
    bool raw = false;

    Beside<::Graphic> graphic;
};

}
