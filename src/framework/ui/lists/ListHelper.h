#pragma once

#include "engine/base/calls/Signal.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Rect;
class ScrollView;

namespace Qel {

class AdaptiveSize;

// One item for each element of an array. Items are copies of a template, made when they are first needed and
// kept: an element finds its item by its place alone. What an item reports carries that place.
class ListHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnStart() override;
    void SetData(const Json& object) override;
    // Lays the items out again.
    void Refresh();
    // The size of the view port changed.
    void RefreshWidthHeight(float width, float height);
    // Brings an item into view.
    void ToIndex(int32_t index);
    // How many items are shown.
    int32_t Total() const { return total; }

protected:
    BindDataType bindDataType() const override { return BindDataType::List; }
    void Init() override;
    void BindList(const Json& array) override;
    virtual void ItemHandle(int32_t place, ::SceneObject& object, const Json& element);
    void GridCompute();
    void Compute();

    Ref<::SceneObject> item;
    Ref<::SceneObject> content;
    bool isGrid = false;
    int32_t total = 0;

private:
    ::SceneObject& ItemAt(size_t place);
    void HoldOffAnother(size_t place, ::SceneObject& object, const std::string& id);
    void ReportPull();

    // Of the first items together.
    float GetHeight(int32_t count) const;
    float GetWidth(int32_t count) const;
    void SetHeight(float height);
    void SetWidth(float width);

    Ref<::SceneObject> empty;
    Ref<::SceneObject> detail;
    SelectKey selectIndexKey;
    SelectKey filterKey;
    SelectKey idKey;
    bool refresh = false;
    bool vertical = false;
    bool horizontal = false;
    bool isCenter = false;
    bool isFixed = false;
    bool isFill = false;
    bool isFull = false;
    bool isAuto = false;
    bool isSelect = false;
    bool isHide = false;
    bool isChange = false;
    int32_t number = 0;
    Vec2f selectSize;
    Ref<AdaptiveSize> adaptiveSize;
    Ref<::Rect> rectTransform;
    Ref<::Rect> parentRectTransform;

    int32_t selectIndex = -1;
    std::vector<Ref<::SceneObject>> list;
    std::vector<std::string> ids; // of what the items show
    Vec2f cellSize;               // as the grid was authored
    Vec2f viewPort;
    Ref<::ScrollView> scroll;
    Connection pulled;
};

}
