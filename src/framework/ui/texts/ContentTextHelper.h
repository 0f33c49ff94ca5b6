/*
 * Binds a string to a label and keeps the sizes of text box and bubble in step with it,
 * remembering the last value to skip work that would change nothing.
 */
#pragma once

#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/texts/LocalText.h"

#include <optional>

class Label;
class Rect;

namespace Qel {

class AdaptiveSize;

// A text in a bubble that grows with its lines.
class ContentTextHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void SetData(const Json& object) override;
    // Binds the label's own text again.
    void Text();
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view value) override;

private:
    void Auto();

    Ref<::Rect> imageRect;
    Ref<::Rect> textRect;
    Ref<::Label> text;
    bool local = false;
    bool online = false;
    bool autoWidth = false;
    int32_t maxWidth = 0;
    int32_t minWidth = 0;
    int32_t minHeight = 0;
    int32_t lineHeight = 0;
    std::string localText;
    float horizontalPadding = 0;
    float verticalPadding = 0;
    Ref<AdaptiveSize> adaptiveSize;

    LanguageWatch language;
    // The bound value before any look-up, not the words on the label; while unset, the next value
    // is shown whatever it is.
    std::optional<std::string> shown;
};

}
