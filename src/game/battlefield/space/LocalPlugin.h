#pragma once

#include "game/objects/plugins/PagePlugin.h"

namespace Qel {

// A sandbox without a server: opens the terrain "Base", and puts ten controls "Animal" and a "Player" on it.
// It does nothing while the client is in a room. The space needs a page, and a MapPlugin to open the terrain.
class LocalPlugin final : public PagePlugin
{
public:
    enum class LocalStatus : int32_t
    {
        None,
        Init,
        Wait,
        Start
    };

    void OnInit(BaseGameSpace& gameSpace) override;
    ServiceList GetRequireService() const override;
    void OnUpdate() override;

private:
    void Populate();

    LocalStatus status = LocalStatus::None;
};

}
