#pragma once

#include "game/objects/space/BaseGameSpace.h"

namespace Qel {

class BasePage;

// A plugin that talks to the page of its scene.
class PagePlugin : public GamePlugin
{
public:
    void OnInit(BaseGameSpace& gameSpace) override { space = &gameSpace; }

protected:
    // Throws std::logic_error if the space has no page.
    BasePage& Page() const;

    Ref<BaseGameSpace> space;
};

}
