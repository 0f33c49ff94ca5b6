#pragma once

#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"

class Label;
class Rect;

namespace Qel {

// A message in a bubble that is sized to it.
class ChatItemHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void SetData(const Json& object) override;
    float GetHeight() const;
    // Sizes the bubble again.
    void Refresh();
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }
    Rect& Box() const;

protected:
    void BindText(std::string_view message) override;
    virtual std::string TextOf(const Json& object) const { return textKey.Get(object).ToText(); }

private:
    Ref<Rect> rect;
    Ref<Rect> imageRect;
    Ref<Rect> textRect;
    Ref<Label> text;
    int32_t maxWidth = 0;
    int32_t lineHeight = 0;
    int32_t minHeight = 0;
    int32_t offsetHeight = 0;
    float horizontalPadding = 0;
    float verticalPadding = 0;
    SelectKey textKey;

    NeededSettings needed;
};

// A message with a tag before it, such as its sender.
class ChatTextHelper : public ChatItemHelper
{
public:
    static const FieldTable& Fields();

protected:
    std::string TextOf(const Json& object) const override;

private:
    SelectKey tagKey;
    std::string format;
};

}
