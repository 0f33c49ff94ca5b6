#pragma once

#include "game/battlefield/elements/CoreElement.h"

class NodeSkin;

namespace Qel::MapData::Strategy {
class Node;
}

namespace Velkarn::Elements {

// A node of the map. It shows wherever the camera sees it, also on a cell that is not in view.
class NodeElement : public CoreElement
{
public:
    using Node = Qel::MapData::Strategy::Node;

    static const FieldTable& Fields();

    const std::shared_ptr<Node>& Data() const { return data; }
    ::NodeSkin* NodeSkin() const;

    virtual void InitData(const std::shared_ptr<Node>& node);
    virtual void UpdateData(const std::shared_ptr<Node>& node, const UpdateResult&) { data = node; }
    void OnMessage(const EventMessage& message) override;
    void Show() override;
    void Hide() override;

protected:
    bool GetVisible(bool /*view*/, bool area, int32_t /*zoomLevel*/) const override { return area; }
    bool GetPanelVisible(bool shown, bool view, bool area, int32_t zoomLevel) const override
    {
        return CoreElement::GetPanelVisible(shown && view, view, area, zoomLevel);
    }

private:
    std::shared_ptr<Node> data;
};

}
