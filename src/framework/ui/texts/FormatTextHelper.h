/*
 * Turns a bound list into a label's text through one of three templates, authored or read from the
 * data, and remembers the list and the choice to see when to rebuild.
 */
#pragma once

#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/texts/LocalText.h"

class Label;
class Rect;

namespace Qel {

class AdaptiveSize;
class TextExtend;

// Fills a list of values, "3,5", into a template, which may depend on another value of the data.
class FormatTextHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override;

private:
    std::string GetTemplate() const;
    void Refresh();

    SelectKey judgeKey;
    SelectKey successFormatKey;
    SelectKey failFormatKey;
    SelectKey formatKey;
    std::string successFormat;
    std::string failFormat;
    std::string format;
    bool local = false;
    bool online = false;
    bool autoSize = false;
    Ref<TextExtend> textExtend;
    Ref<AdaptiveSize> adaptiveSize;
    Ref<::Rect> rectTransform;

    bool isSuccess = false;
    // The bound list, not the finished text; clearing it forces a rebuild, except for an empty
    // list, which equals the cleared state.
    std::string shown;
    LanguageWatch language;
    Beside<::Label> label;
};

}
