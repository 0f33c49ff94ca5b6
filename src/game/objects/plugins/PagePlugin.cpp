/*
 * Looks the page up at each call, so OnInit must have stored the space.
 */
#include "game/objects/plugins/PagePlugin.h"

#include "framework/startup/scenes/BaseUISpace.h"

namespace Qel {

BasePage& PagePlugin::Page() const
{
    BasePage* page = space->UiSpace->Page();
    if (!page)
        throw std::logic_error("a game space was started before its page");
    return *page;
}

}
