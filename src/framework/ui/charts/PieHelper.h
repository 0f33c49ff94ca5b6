#pragma once

#include "engine/base/maths/Color.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/rows/ItemObjects.h"

class Image;
class Label;

namespace Qel {

// One slice of a PieHelper. Angles run clockwise from the top.
class PieItemHelper : public Component
{
public:
    static const FieldTable& Fields();

    void Init(float share, float startShare, Color color);
    static float GetAngle(float share) { return share * 360; }

private:
    Ref<Image> bg;
    Ref<SceneObject> line;
    Ref<Label> text;
    float radio = 0;
};

// A pie chart with a legend; the slices are in the order of the array.
class PieHelper : public NodeHelper
{
public:
    struct PieColorItem
    {
        static const FieldTable& Fields();

        std::string id;
        Color color;
        Ref<Label> text;
    };

    static const FieldTable& Fields();

    // Binds sample data, for authoring.
    void Make();
    // Shows the value in the legend and returns its colour; black for an unknown id.
    Color handle(std::string_view id, float value);

protected:
    BindDataType bindDataType() const override { return BindDataType::List; }
    void BindList(const Json& array) override;

private:
    Ref<SceneObject> item;
    Ref<SceneObject> content;
    std::vector<PieColorItem> cList;
    std::string valueKey;
    std::string idKey;

    ItemObjects slices;
    NeededSettings needed;
};

}
