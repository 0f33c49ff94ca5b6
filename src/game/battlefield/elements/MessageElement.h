#pragma once

#include "game/objects/bases/BaseElement.h"

class MessagePanel;

namespace Velkarn::Elements {

// A text that floats over a point of the map.
class MessageElement : public Qel::BaseElement
{
public:
    static const FieldTable& Fields();

    Ref<MessagePanel> Panel;

    void Message(const std::string& text, Vec3f position);
    void Show() override;
    void Hide() override;

protected:
    void OnInit() override { OpenPanel(); }
    void OnRecovery() override;

private:
    // Returns whether there is one.
    bool OpenPanel();

    bool isOpen = false;
};

}
