/*
 * Declares an overlay item with one message text and a full form that shows up to a set level.
 */
#pragma once

#include "framework/ui/overlays/OverlayItem.h"

namespace Qel {
class NodeHelper;
}

// The text of a MessageElement.
class MessagePanel : public Qel::OverlayItem
{
public:
    static const FieldTable& Fields();

    Ref<SceneObject> info;
    Ref<Qel::NodeHelper> text;
    int32_t changeLevel = 1;

    void Set(std::string_view message);
    void SetLevel(int32_t s);
};
