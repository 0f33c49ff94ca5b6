#pragma once

#include "engine/tree/SceneObject.h"
#include "framework/ui/NodeHelper.h"

namespace Qel {

// On a child of a list: names the point inside it that a guide's arrow marks.
class GuideTipItemHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    Ref<SceneObject> obj;
};

// Points at the element of the screen that its text names: "key", or "key:2" for a child of a list. A copy of
// the element is shown above the guide's mask.
class GuideTipHelper : public NodeHelper
{
public:
    struct GuideItem
    {
        static const FieldTable& Fields();

        std::string key;
        Ref<SceneObject> obj;
        bool data = false;
        std::string type;
    };

    static const FieldTable& Fields();

    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }
    void ClearItem();
    void CreateItem(bool flag);
    void UpdateItem();

    void OnUpdate() override { UpdateItem(); }

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override;

private:
    void Aim(const GuideItem& entry, std::string_view place);
    void PlaceText(bool isLeft) const;

    std::vector<GuideItem> list;
    Ref<SceneObject> body;
    Ref<SceneObject> arrow;
    Ref<SceneObject> content;
    Ref<SceneObject> contentArrow;
    Vec3f contentOffset;
    Vec3f contentArrowOffset;

    Ref<SceneObject> obj;
    Ref<SceneObject> point;
    Ref<SceneObject> item; // the copy
};

}
