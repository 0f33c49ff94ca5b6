#pragma once

#include "engine/base/maths/Color.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"

class Label;
class RawImage;
class ShowModel;

namespace Qel {

class ButtonHelper;

// The card of a model that can be bought and used: "key", "own", "use", "gold" and "disabled".
class SelectModelHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Object; }
    void BindObject(const Json& object) override;

private:
    Color lockColor;
    Color color;
    Ref<ShowModel> model;
    Ref<RawImage> image;
    Ref<SceneObject> price;
    Ref<ButtonHelper> buy;
    Ref<ButtonHelper> use;
    Ref<SceneObject> lockItem;
    Ref<Label> text;

    NeededSettings needed;
};

}
