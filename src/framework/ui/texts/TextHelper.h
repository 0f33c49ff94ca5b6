#pragma once

#include "engine/base/maths/Color.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/texts/LocalText.h"

#include <optional>

class Label;
class Rect;

namespace Qel {

class AdaptiveSize;
class TextExtend;

// Shows a text on the label beside it: looked up in the current language, formatted, with a placeholder and
// looks of its own while it is disabled.
class TextHelper : public NodeHelper
{
public:
    enum class UnderlineType : int32_t
    {
        None = 0,
        Always = 1,
        Exist = 2 // while there is a text
    };

    static const FieldTable& Fields();

    void SetData(const Json& object) override;
    void Enabled();
    void Disabled();
    void UpdateText(std::string_view text);
    void SetColor(Color color);

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override { UpdateText(text); }
    void BindBool(bool value) override;

private:
    // A new language makes the next bind show its text even when the bound text is the same.
    void CheckLanguage();
    std::string GetText(const std::string& text) const;
    std::string GetPlaceholder() const;
    std::string GetFormat() const;
    void SetText(const std::string& text);
    void Auto();

    Color disableColor = {255, 255, 255, 0.4f};
    Color originColor = {255, 255, 255, 1};
    std::string disableText;
    std::string originText;
    std::string localText;
    std::string placeholder;
    bool placeholderOnline = false;
    bool online = false;
    bool autoSize = false;
    bool local = false;
    std::string format;
    bool formatOnline = false;
    bool wrap = false;
    UnderlineType underlineType = UnderlineType::None;
    Ref<TextExtend> textExtend;
    Ref<AdaptiveSize> adaptiveSize;
    Ref<::Rect> rectTransform;
    SelectKey disabledKey;
    bool invert = false;

    LanguageWatch language;
    std::optional<std::string> shown; // before look-up and format
    Beside<::Label> label;
};
std::span<const EnumName> NamesOf(TextHelper::UnderlineType);

}
