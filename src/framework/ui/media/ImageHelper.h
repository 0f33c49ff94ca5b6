#pragma once

#include "engine/base/maths/Color.h"
#include "engine/view/art/Sprite.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Image;
class RawImage;

namespace Qel {

// Shows the icon that its text names on the image beside it. Other widgets can also give it a fill amount, or
// enable and disable it.
class ImageHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void SetData(const Json& object) override;
    // Loads the last path again.
    void Refresh();
    void Enabled() { ShowLook(originColor, originSprite); }
    void Disabled() { ShowLook(disableColor, disableSprite); }

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override;
    void BindFloat(float value) override;
    void BindBool(bool value) override { value ? Enabled() : Disabled(); }

private:
    void ShowLook(Color color, const Ref<Sprite>& sprite);

    Color disableColor = {1, 1, 1, 0.4f};
    Color originColor;
    Ref<Sprite> disableSprite;
    Ref<Sprite> originSprite;
    std::string type;
    bool raw = false;
    bool local = false;
    bool online = false;
    bool bindKey = false;
    std::string category;
    SelectKey disabledKey;
    bool invert = false;

    Beside<Image> image;
    Beside<RawImage> rawImage;
    std::string path;
};

}
