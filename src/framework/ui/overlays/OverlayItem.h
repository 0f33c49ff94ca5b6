#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Extent.h"
#include "engine/tree/Component.h"
#include "framework/core/interfaces/GameObjects.h"

#include <optional>
#include <vector>

class Camera;

namespace Qel {

class OverlayText;

// A panel that stays over an element of the scene. OverlayService makes, places and selects it.
class OverlayItem : public Component
{
public:
    static const FieldTable& Fields();

    // Works out where the element is on the screen.
    virtual void Refresh(const Camera& camera);
    // The same with the service's camera.
    void Refresh();
    // Shows it at its point and as far aside as it has to stand, or hides it.
    virtual void Place();
    virtual void Select() {}
    virtual void Cancel() {}
    virtual std::string GetName() const;
    // The pixels that it takes if it stands at that one, and that no other may cover; none for most.
    virtual Extent PlateBox(Vec2f /*at*/) const { return {}; }
    // The same for the mark that it shows at the edge of the screen in place of its plate.
    virtual Extent MarkBox() const { return {}; }
    // No place is free for it. Returns whether it has become smaller, so that there may be one now.
    virtual bool TakeLess() { return false; }

    void Show();
    void Hide();
    // For a button of the template.
    void Click();
    // Whether its point is strictly inside the usable screen.
    bool CheckIn() const;

    std::string key;
    bool show = false;
    std::vector<Ref<OverlayText>> list; // the texts on it
    Ref<Element> element;
    // What it shows for a moment. The other items may cover it.
    Ref<SceneObject> passing;
    Vec3f point;
    // Those with a lower one choose their place first.
    int32_t turn = 0;
    // What it belongs to, in pixels. The plates of others that have one keep off it.
    std::optional<Extent> body;
    // The shifts that would put its plate onto its element.
    Extent home = {{}, {}};
    // How far from there it may stand, in canvas units.
    float reach = 0;
    // How many pixels from its point it is shown; not known before it has stood among the others.
    std::optional<Vec2f> shift;
    // Where it would rather stand at first, in pixels from its point: of the squads that leave a building
    // together, each has its number on the side where it goes.
    Vec2f lead;
    // Whether there is no place for it on the screen. Refresh begins anew.
    bool isHidden = false;
};

}
