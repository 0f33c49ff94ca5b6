#pragma once

#include "engine/base/maths/Color.h"
#include "engine/view/ui/PointerHandler.h"
#include "engine/view/ui/graphics/TextEffect.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/texts/LocalText.h"

class Label;

namespace Qel {

// A sentence of the label beside it with words in it that can be pressed, each reported by its own key.
class LinkTextHelper : public NodeHelper, public PointerHandler, public TextEffect
{
public:
    struct Link
    {
        static const FieldTable& Fields();

        std::string text;
        std::string eventKey;
        // Its characters in the sentence.
        size_t first = 0;
        size_t end = 0;
    };

    static const FieldTable& Fields();

    void SetData(const Json& object) override;
    void OnTextMesh(std::vector<FlatVertex>& corners) override;
    int Takes() const override { return PointerHandler::Click; }
    void OnClick(const PointerEvent& event) override;

private:
    void ShowText();

    std::string text;
    std::vector<Link> links;
    Color color = FromHex(0x7AB4FF);

    LanguageWatch language;
    Beside<::Label> label;
};

}
