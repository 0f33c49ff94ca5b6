#pragma once

#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"

class ShowModel;

namespace Qel {

// Shows the skin that its text names under its own object.
class SkinHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override;

private:
    Ref<SceneObject> skin;
    std::string skinName;
};

// Shows the model that its text names on a stage.
class ModelHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override;

private:
    Ref<ShowModel> showModel;
    NeededSettings needed;
};

}
