/*
 * Declares a helper that takes a level, either bound directly or read from an object, and shows
 * the progress made in it.
 */
#pragma once

#include "framework/ui/NodeHelper.h"

class Image;
class Label;
class Slider;

namespace Qel {

// Experience within the present level, as a text and as a bar.
class SuperXPHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return dataType; }
    // Only extracts the level, so both kinds of binding end in the same calculation.
    void BindObject(const Json& object) override { BindInt(object[levelKey].ToInt()); }
    void BindInt(int32_t level) override;

private:
    BindDataType dataType = BindDataType::Int;
    std::string xpKey;
    std::string levelKey;
    SelectKey attrKey;
    SelectKey xpInfoKey;
    std::string format;
    Ref<::Label> Text;
    // The leading :: names the global class, as the member bears the same name.
    Ref<::Image> Image;
    Ref<::Slider> Slider;
};

}
