#pragma once

#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/rows/ItemObjects.h"

class Image;
class Label;

namespace Qel {

// One bar of a BarHelper.
class BarItemHelper : public Component
{
public:
    static const FieldTable& Fields();

    void Init(float fill, int32_t amount, std::string_view name, int32_t barCount);

private:
    Ref<Image> bg;
    Ref<Label> value;
    Ref<Label> text;
    int32_t height = 0;
    int32_t width = 0;
};

// A bar chart, the largest bar first. The axis has five steps, and a bar is full at the fourth.
class BarHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    // Binds sample data, for authoring.
    void Make();

protected:
    BindDataType bindDataType() const override { return BindDataType::List; }
    void BindList(const Json& array) override;

private:
    Ref<SceneObject> item;
    Ref<SceneObject> content;
    std::vector<Ref<Label>> totalList;
    std::string valueKey;
    std::string nameKey;

    ItemObjects bars;
    NeededSettings needed;
};

}
