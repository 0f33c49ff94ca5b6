/*
 * Finds the view with which a battle opens by trying camera views and keeping the cheapest one
 * that passes. The constructor gathers the boxes the interface covers and sorts the buildings into
 * neighbours, which must be seen whole, and rival bases, which may not show without their plates.
 * Show steps outwards in zoom, and TryFrom scans places at each zoom, moving the real camera and
 * projecting the buildings through it. The camera therefore stands at some trial view until Show
 * sets the winner, or the fallback if no view passed.
 */
#include "screens/battle/OpeningView.h"

#include "engine/view/scene/Camera.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/overlays/OverlayCover.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/battlefield/panels/BuildPanel.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/match/TestService.h"
#include "game/rules/things/Build.h"

#include <algorithm>
#include <cfloat>

namespace {

using Qel::SystemInput;
using Velkarn::Elements::BuildElement;

class Opening
{
public:
    Opening(FreeCamera& camera, const SceneObject& page, Vec2i keep) : camera(camera)
    {
        Qel::OverlayCover::Collect(page, covers);
        const Qel::RoadService::Roads& roads = Qel::RoadService::single()->GetRoads(keep);
        for (const auto& site : Qel::TestService::single()->bList)
        {
            const Vec2i cell = site->GetPosition();
            const BuildElement* build = Qel::BigGameService::single()->FindBuild(cell);
            // TryFrom and WithPlate use Panel without a check, so a building without one must not
            // get into either list.
            if (!build || !build->Panel)
                continue;
            // The first test wins: a base one road away is a neighbour, not a rival. A building
            // that is neither is left out and may be hidden.
            if (cell == keep || roads.contains(cell))
                neighbours.push_back(build);
            else if (build->Panel->isBase)
                rivals.push_back(build);
        }
        // Wanted reads neighbours, so this has to follow the loop that fills them.
        bestPlace = Wanted();
    }

    void Show()
    {
        constexpr float step = 0.1f;
        // A zoom whose own cost reaches the best total can't win, nor can a farther one. With a
        // best total of 2 the search ends near normal + 0.5, since 4 * 0.5 = 2. Until a view
        // passes, least is FLT_MAX and only maxSize ends the loop.
        for (float zoom = camera.normal; zoom <= camera.maxSize && Cost(zoom) < least; zoom += step)
            TryFrom(zoom);
        // Zoom first, then place, in the same order as the trials, because bestPlace was reached
        // at bestZoom.
        camera.SetProcess(bestZoom);
        camera.SetPosition(bestPlace);
    }

private:
    // Between the neighbours, and a little towards the middle of the map, which is the world's origin.
    Vec3f Wanted() const
    {
        constexpr float lean = 0.25f;
        Extent ground;
        for (const BuildElement* build : neighbours)
            ground.Include(Vec2f{build->GetPosition().x, build->GetPosition().z});
        // The middle of the box around the neighbours, not the average of their places, drawn a
        // quarter of the way to the origin: from 8 and 16 comes 24 * 0.375 = 9 instead of 12.
        const Vec2f middle = (ground.low + ground.high) * (0.5f * (1 - lean));
        return {middle.x, 0, middle.y};
    }

    // To be farther out by a zoom of 1 is as bad as to look 4 cells past the wanted place.
    float Cost(float zoom) const { return 4 * (zoom - camera.normal); }

    void TryFrom(float zoom)
    {
        constexpr float step = 0.5f;
        camera.SetProcess(zoom);
        // The panels are refreshed once for each zoom, before WillDo asks them for their plate
        // boxes at the places below.
        for (const auto* builds : {&neighbours, &rivals})
            for (const BuildElement* build : *builds)
                build->Panel->Refresh(*camera.Camera);
        // Read after SetProcess, so that the scanned rectangle fits the zoom being tried.
        const float height = SystemInput::Get().y;
        const float width = FreeCamera::GetOffsetX(height), depth = FreeCamera::GetOffsetZ(height);
        const Vec3f wanted = Wanted();
        for (float z = -depth; z <= depth; z += step)
            for (float x = -width; x <= width; x += step)
            {
                camera.SetPosition(wanted + Vec3f{x, 0, z});
                // The camera may have stopped at the edge of the map.
                const Vec3f middle = SystemInput::Get().center;
                // The cost counts the place the camera reached, not the one asked for. It is
                // compared first, so the buildings are projected only for views that could win. On
                // a tie the earlier view stays, which is the nearer one if the zooms differ.
                if (const float cost = Cost(zoom) + Distance(middle, wanted); cost < least && WillDo())
                {
                    least = cost;
                    bestZoom = zoom;
                    bestPlace = middle;
                }
            }
    }

    // A rival's keep that is seen whole shows with its plate and his name. The edge of the screen may cut it.
    bool WillDo() const
    {
        return std::ranges::all_of(neighbours,
                                   [this](const auto* build) { return IsFree(WithPlate(*build)); }) &&
               std::ranges::none_of(rivals, [this](const auto* build) {
                   // Only a body in full view with a hidden or cut plate spoils the view. A rival
                   // whose body is itself cut or covered passes, and so does one that is free
                   // together with its plate.
                   return IsFree(Body(*build)) && !IsFree(WithPlate(*build));
               });
    }

    bool IsFree(const Extent& box) const
    {
        // The margin grows with the interface scale: at a scale of 2 a box must stay 24 pixels
        // from each edge.
        const Vec2f margin = Vec2f{12, 12} * SystemInput::Get().scale;
        return Extent{margin, SystemInput::Get().screenSize - margin}.Holds(box) &&
               std::ranges::none_of(covers, [&](const Extent& cover) { return cover.Touches(box); });
    }

    Vec2f OnScreen(const BuildElement& build, Vec3f offset) const
    {
        const Vec3f point = camera.Camera->WorldToScreen(build.GetPosition() + offset);
        return {point.x, point.y};
    }

    Extent Body(const BuildElement& build) const
    {
        constexpr float radius = 0.6f;
        Extent box;
        // Four points are projected, three at the foot and one at the top, and the box on the
        // screen is drawn around them.
        for (const Vec3f corner :
             {Vec3f{-radius, 0, 0}, {radius, 0, 0}, {0, 0, -radius}, {0, build.GetHeight(), 0}})
            box.Include(OnScreen(build, corner));
        return box;
    }

    Extent WithPlate(const BuildElement& build) const
    {
        Extent box = Body(build);
        // The plate hangs on the projected top of the building, so its box has to be worked out
        // anew for each camera place.
        box.Include(build.Panel->PlateBox(OnScreen(build, {0, build.GetHeight(), 0})));
        return box;
    }

    FreeCamera& camera;
    std::vector<Extent> covers;
    std::vector<const BuildElement*> neighbours; // and the keep itself
    std::vector<const BuildElement*> rivals;
    // The best view so far; at first the one for screens on which none will do.
    float least = FLT_MAX;
    // Taken before the search moves the camera. If no view passes, Show goes back to this zoom,
    // over the wanted place.
    float bestZoom = camera.process;
    Vec3f bestPlace;
};

}

void OpeningView::Show(FreeCamera& camera, const SceneObject& page, Vec2i keep)
{
    Opening(camera, page, keep).Show();
}
