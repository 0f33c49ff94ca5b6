#pragma once

#include "game/mapdata/blocks/MapDataNotice.h"
#include "game/objects/plugins/PagePlugin.h"

class CoreGameSpace;

namespace Qel {

// The map side of an online battle: starts the space, joins the map, builds its terrain and reports the scene
// ready to the session. A map that has stopped, fails time and again or is not ready for two minutes goes to
// GameUiSpace::MapLost. Its space must be a CoreGameSpace with a page.
class PlayPlugin final : public PagePlugin, public MapData::MapDataNotice
{
public:
    enum class Status
    {
        Empty,
        ConnectMap,
        WaitMap,
        WaitingMap,
        Ready,
        Finish
    };

    void OnInit(BaseGameSpace& gameSpace) override;
    ServiceList GetRequireService() const override;
    void OnUpdate() override;

    void OnReady() override {}
    void OnSwitchMap(const std::string& mapNoId) override;
    void OnSwitchLevel(uint8_t level) override;

private:
    CoreGameSpace& Space() const;
    void ConnectMap();
    void WaitMap();
    void TryLater();
    void Ready();

    Status status = Status::Empty;
    int failures = 0;   // since he was last in the map
    double waited = 0;  // seconds since then, while it was not ready
    double askedAt = 0; // for the map
    bool ready = false; // the terrain stands
};

}
