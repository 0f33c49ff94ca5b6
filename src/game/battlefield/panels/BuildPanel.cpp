/*
 * Keeps a building's plate in step with the game data and the camera. Init must link the build
 * first: until then Refresh and Place return at once. Refresh projects the build and works out
 * `top`, `foot`, `point`, `isNamed` and `isHidden`; TakeLess may then give up the name or the
 * plate; Place puts those results into the scene, and either points the arrow or places the
 * changed values.
 */
#include "game/battlefield/panels/BuildPanel.h"

#include "engine/base/Clock.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/overlays/OverlayCover.h"
#include "framework/ui/selections/SelectColorHelper.h"
#include "framework/ui/selections/SelectImageHelper.h"
#include "framework/ui/texts/TextHelper.h"
#include "game/battlefield/bars/TrackBar.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/rules/battle/Global.h"
#include "game/rules/things/Build.h"

namespace {

// In canvas units. Only a base has a name above its plate.
constexpr float nameHeight = 26;
// From the place above a plate to the one under it or a build's foot.
constexpr float valuesDrop = 124;

}

const FieldTable& BuildPanel::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BuildPanel>("BuildPanel")
            .Base<ElementPanel>()
            .Add("nameText", &BuildPanel::nameText, "The owner of a base")
            .Add("helper", &BuildPanel::helper,
                 "Gets the kind of build; nothing for a neutral one, which does not train")
            .Add("imageHelper", &BuildPanel::imageHelper, "Gets the relation: None, Self, Partner or Enemy")
            .Add("colorHelpers", &BuildPanel::colorHelpers, "They get it too")
            .Add("common", &BuildPanel::common, "What shows above the build")
            .Add("track", &BuildPanel::track, "What shows at the edge of the screen instead")
            .Add("TrackBar", &BuildPanel::TrackBar, "The arrow of that")
            .Add("image", &BuildPanel::image, "Fills with the training clock")
            .Add("valueList", &BuildPanel::valueList, "A list of {key, value}")
            .Add("SimpleAnimationHelper", &BuildPanel::SimpleAnimationHelper, "The values show while it runs")
            .Add("valuesRoom", &BuildPanel::valuesRoom,
                 "Their width, and how far above the build the screen must be free for them")
            .Add("plateMargins", &BuildPanel::plateMargins, "The plate's width without number and clock")
            .Add("clockWidth", &BuildPanel::clockWidth, "What the clock adds to that");
    return table;
}

void BuildPanel::Init(Velkarn::Elements::BuildElement& buildElement)
{
    build = &buildElement;
    SimpleAnimationHelper->SetNotice(this);
}

void BuildPanel::Set(Identity, Group, Relation r)
{
    shownValues = {};
    isNeutral = r == Relation::None;
    const std::string_view relation = NameOf(r);
    imageHelper->SetValue(relation);
    for (const auto& colorHelper : colorHelpers)
        colorHelper->SetValue(relation);
}

void BuildPanel::SetKey(std::string_view n)
{
    helper->SetValue(isNeutral ? std::string_view() : n);
    FitPlate();
}

void BuildPanel::SetName(std::string_view n)
{
    name = n;
    nameText->SetValue(name);
}

void BuildPanel::SetNum(int32_t num)
{
    ElementPanel::SetNum(num);
    FitPlate();
}

void BuildPanel::FitPlate()
{
    // The helper must have its value before this, as it may change whether the clock is there.
    // With margins 20, a number 30 wide and clockWidth 25 the plate is 75 wide, or 50 without the
    // clock.
    const bool hasClock = image->Object().Parent()->IsActive();
    plate->SetWidth(plateMargins + numText->PreferredWidth() + (hasClock ? clockWidth : 0));
}

void BuildPanel::ShowValue(const Json& arr)
{
    // Entries are compared by place in the list, not by key. From {a, 1}, {b, 2} to {a, 1}, {b, 3}
    // only b is shown; if b moves to the front, both count as changed.
    const Json changed = Json::Array();
    for (size_t i = 0; i < arr.Count(); i++)
        if (const Json now = arr[i], last = shownValues[i];
            now["key"] != last["key"] || now["value"] != last["value"])
            changed.Append(now);
    // Stored before the early return, since a list that only lost its last entry has no changes to
    // show but must still be remembered.
    shownValues = arr;
    if (changed.Count() == 0)
        return;
    valueList->SetValue(JsonArray(changed));
    SimpleAnimationHelper->Forward();
}

void BuildPanel::OnEnd(const std::string&)
{
    valueList->SetValue(JsonArray());
}

void BuildPanel::SetTime(float t, float a)
{
    showTime = true;
    time = t;
    all = a;
    // Draws the first fill at once. For t = 100, a = 40 and a game time of 110 it is 0.25.
    OnUpdate();
}

void BuildPanel::Clear()
{
    showTime = false;
    image->SetFill(1);
}

void BuildPanel::OnUpdate()
{
    // Of the names that the game gives, each language has its own.
    if (language.HasChanged())
        nameText->SetValue(name);
    // Stands below the language check, so that the name follows a new language while no clock
    // runs.
    if (!showTime)
        return;
    const float elapsed = float(Clock::GameTime()) - time;
    if (all <= 0 || elapsed > all)
        Clear();
    else
        image->SetFill(elapsed / all);
}

void BuildPanel::PlaceValues() const
{
    if (!SimpleAnimationHelper->IsPlaying())
        return;
    // They shrink with the plate.
    const float scale = Qel::SystemInput::Get().scale * common->LocalScale().x;
    const Vec3f place = Object().Position();
    const Vec2f plateFoot = Vec2f{place.x, place.y} / scale,
                size = Qel::SystemInput::Get().screenSize / scale;
    // With valuesRoom.x = 200 on a screen 1000 wide, a plate at 950 puts the values at 900, so
    // that their right edge meets the screen's.
    const float half = valuesRoom.x / 2, x = std::max(std::min(plateFoot.x, size.x - half), half);
    const float lowered = isNamed ? 0 : nameHeight;
    const float ceiling = Qel::OverlayCover::Ceiling((x - half) * scale, (x + half) * scale) / scale;
    // Under the build where there is no room above it.
    const bool hasRoom = plateFoot.y + valuesRoom.y - lowered <= ceiling;
    // For a plate at 600 without a name, valuesRoom.y = 90 and a ceiling of 650: 600 + 90 - 26 =
    // 664 does not fit, so with the foot at 560 they go to 560 - 124 = 436.
    const float y = hasRoom ? plateFoot.y - lowered : std::min(plateFoot.y, foot.y / scale) - valuesDrop;
    valueList->Object().Parent()->SetPosition(Vec3f{x, y, 0} * scale);
}

Extent BuildPanel::PlateBox(Vec2f at) const
{
    Extent box = ElementPanel::PlateBox(at);
    if (isNamed)
        // A long name is made smaller and cut.
        box.Include(
            BoxOf(*nameText->Object().Find<Rect>(), nameText->Object().Find<Label>()->Layout().Size().x, at));
    return box;
}

Extent BuildPanel::MarkBox() const
{
    return track->IsActive() ? TrackBar->Box() : Extent();
}

// Without the plate nobody knows whose they are, or they would wait until it is seen again.
void BuildPanel::DropValues()
{
    if (!SimpleAnimationHelper->IsPlaying())
        return;
    SimpleAnimationHelper->Cancel();
    OnEnd({});
}

void BuildPanel::PlaceTrack()
{
    constexpr float room = 80;
    const Qel::SystemInput& screen = Qel::SystemInput::Get();
    TrackBar->SetUp(Normalised(top - Vec3f{screen.screenCenter.x, screen.screenCenter.y, 0}));
    const float x = std::min(std::max(top.x, screen.screenMin.x), screen.screenMax.x);
    const float ceiling = Qel::OverlayCover::Ceiling(x - room * screen.scale, x + room * screen.scale);
    Object().SetPosition({x, std::min(std::max(top.y, screen.screenMin.y), ceiling), 0});
}

void BuildPanel::Refresh(const Camera& camera)
{
    if (!build)
        return;
    Shrink(camera);
    const Vec3f ground = camera.WorldToScreen(build->GetPosition());
    foot = {ground.x, ground.y};
    Project(camera, build->GetPosition(), build->GetHeight());
    top = point;
    // Makes the body as wide as it is tall: a foot at (100, 200) and a top at (100, 260) give the
    // box from (70, 200) to (130, 260).
    const Vec2f half = {(top.y - foot.y) / 2, 0};
    body = {foot - half, Vec2f{top.x, top.y} + half};
    Settle(isBase);
    if (isHidden)
        TakeLess();
    // The player's own base gives up its plate as soon as CheckIn fails, which lets Place show the
    // arrow.
    isHidden |= IsOwnBase() && !CheckIn();
    // A mark stands where it must. After it come those that keep their place.
    turn = isHidden ? -1 : Identical(top, point) ? 0 : 1;
}

bool BuildPanel::TakeLess()
{
    // A plate with a name loses only that, and Settle decides anew whether it is hidden. One
    // without a name is hidden, and the result is false.
    isHidden = !isNamed;
    if (isNamed)
        Settle(false);
    return !isHidden;
}

void BuildPanel::Settle(bool withName)
{
    isNamed = withName;
    // KeepInSight moves `point`, so a second try must start from the top again. `isNamed` is set
    // before it because PlateBox measures the name only while that is true.
    point = top;
    KeepInSight(foot);
}

bool BuildPanel::IsOwnBase() const
{
    return isBase && build->Data()->IsPlayer();
}

void BuildPanel::Place()
{
    if (!build)
        return;
    // Without its name it may stand higher. It moves there, and does not jump.
    const Vec2f slid = {point.x - top.x, point.y - top.y};
    // The name's object still has the state of the last placing, so this must run before SetActive
    // below. If the slide goes from -40 to -14, the shift gets -26 and cancels that step.
    if (shift && nameText->Object().IsActive() != isNamed)
        *shift += lastSlid - slid;
    lastSlid = slid;
    const bool isTracked = isHidden && IsOwnBase();
    common->SetActive(!isHidden);
    nameText->Object().SetActive(isNamed);
    track->SetActive(isTracked);
    // From far out, those of others would only cover the land.
    if (isHidden || !CheckIn() || (common->LocalScale().x < 1 && !build->Data()->IsPlayer()))
        DropValues();
    ElementPanel::Place();
    // Comes after the base class has placed the panel, so that the arrow's position is the one
    // that stays.
    if (isTracked)
        return PlaceTrack();
    PlaceValues();
}
