/*
 * Declares a label helper whose text comes from the bound object and whose colour comes from a
 * flag at a path of its own.
 */
#pragma once

#include "engine/base/maths/Color.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Label;

namespace Qel {

// Two attributes of an object in one template.
class AttrFormatHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void SetData(const Json& object) override;
    void SetColor(Color color);

protected:
    BindDataType bindDataType() const override { return BindDataType::Object; }
    void BindObject(const Json& object) override;
    // SetData calls this directly with the flag already turned into enabled or disabled, apart
    // from the object binding.
    void BindBool(bool value) override { SetColor(value ? originColor : disableColor); }

private:
    Color disableColor = {255, 255, 255, 0.4f};
    Color originColor = {255, 255, 255, 1};
    std::string attrKey;
    std::string attrCountKey;
    std::string format;
    SelectKey disabledKey;
    bool invert = false;

    Beside<::Label> label;
};

}
