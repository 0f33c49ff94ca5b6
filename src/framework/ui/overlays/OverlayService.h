#pragma once

#include "framework/core/interfaces/GameServices.h"
#include "framework/ui/overlays/OverlayItem.h"
#include "framework/ui/overlays/OverlayText.h"

#include <deque>
#include <functional>
#include <map>

namespace Qel {

// Keeps the overlay items over their elements, lends out the texts on them, and knows which item is selected.
// The templates are "Base/Overlay/Item/" and "Base/Overlay/Text/", followed by the type.
class OverlayService : public SceneService<OverlayService>
{
public:
    using ClickHandler = std::function<void(const std::string& key, OverlayItem* item)>;

    // What items show for a moment stays on them, unless it has a canvas of its own.
    void SetCanvasAndCamera(SceneObject* newBody, Camera* newCamera, SceneObject* newPassingBody = nullptr);
    void SetClick(ClickHandler cb) { click = std::move(cb); }

    // Makes the item if the reference is empty. The caller keeps it for the next time.
    template <class T>
    void OpenOverlayItem(std::string_view type, Ref<T>& item, Element* element)
    {
        if (!item)
            item = dynamic_cast<T*>(MakeItem(type));
        if (item)
            Open(*item, element);
    }
    // Texts that are on the item play to their end.
    void CloseOverlayItem(OverlayItem* item);
    void Show(OverlayItem* item);
    void Hide(OverlayItem* item) { item->Hide(); }
    void Update(OverlayItem* item) { OnRefresh(item); }
    void OnRefresh(OverlayItem* item);

    // Puts a text on the item and passes it to the callback. Does nothing if the item is not shown.
    void ApplyOverlayText(std::string_view type, OverlayItem* item,
                          const std::function<void(OverlayText*)>& cb);
    // Does nothing for a text that was returned already.
    void ReturnOverlayText(OverlayText* text);

    void OnClick(const std::string& key, OverlayItem* item);
    // Brings the item to the front.
    void OnSelect(OverlayItem* item);
    void CancelSelect();

    void OnInit() override;
    void OnUpdate() override;

private:
    void Locate(OverlayItem& item);
    void KeepApart();
    static void FindRoom(OverlayItem& item, const std::vector<OverlayItem*>& items,
                         std::vector<Extent>& taken);
    OverlayItem* MakeItem(std::string_view type);
    void Open(OverlayItem& item, Element* element);
    OverlayText* TakeText(std::string_view type);

    Ref<SceneObject> body;
    Ref<SceneObject> passingBody;
    Ref<Camera> camera;
    ClickHandler click;
    Ref<OverlayItem> selected;
    std::vector<Ref<OverlayItem>> overlayItemList;
    std::map<std::string, std::deque<Ref<OverlayText>>, std::less<>> overlayTextList;
};

}
