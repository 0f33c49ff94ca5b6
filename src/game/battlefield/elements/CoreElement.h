#pragma once

#include "game/objects/bases/BaseElement.h"

#include <optional>

namespace Qel::MapData {
class UpdateResult;
}

namespace Velkarn::Elements {

// The base of what stands on the map. Late in each frame it decides whether it and its panel are shown: by
// whether its cell is in view, whether the camera sees it, and the zoom level.
class CoreElement : public Qel::BaseElement
{
public:
    using EventMessage = Qel::Corvane::Logic::EventMessage;
    using UpdateResult = Qel::MapData::UpdateResult;

    static const FieldTable& Fields();

    int32_t panelShowLevel = 0;

    void Refresh();
    // Both act only on a change, and the first time.
    void SetVisible(bool value);
    void SetPanelVisible(bool value);
    void SetView(bool view) { inView = view; }
    bool IsView() const { return inView; }
    bool IsArea() const { return inArea; }
    bool IsVisible() const { return visible.value_or(false); }

    // For the log.
    static std::string EventName(uint8_t event);

    void OnLateUpdate() final;

protected:
    // While it is shown: at each change of the zoom level, and after it or its panel appeared.
    virtual void SetLevel(int32_t /*zoomLevel*/) {}
    virtual bool GetVisible(bool view, bool area, int32_t /*zoomLevel*/) const { return view && area; }
    virtual bool GetPanelVisible(bool shown, bool /*view*/, bool /*area*/, int32_t zoomLevel) const
    {
        return shown && panelShowLevel >= zoomLevel;
    }
    virtual void ShowPanel() {}
    virtual void HidePanel() {}
    // Late in each frame while it is shown.
    virtual void Step() {}

    // An override calls this too.
    void OnInit() override;
    void OnRecovery() override;

    void LogMessage(const EventMessage& message) const;

private:
    // None until the first refresh.
    std::optional<bool> visible;
    std::optional<bool> panelVisible;
    int32_t level = -1;
    bool inArea = false;
    bool inView = false;
};

}
