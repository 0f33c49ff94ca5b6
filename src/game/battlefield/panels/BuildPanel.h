#pragma once

#include "framework/ui/motion/AnimationHelper.h"
#include "framework/ui/texts/LocalText.h"
#include "game/battlefield/panels/ElementPanel.h"

class Image;
class TrackBar;
enum class Group;
enum class Identity;
enum class Relation;

namespace Qel {
class SelectColorHelper;
class SelectImageHelper;
class TextHelper;
}

namespace Velkarn::Elements {
class BuildElement;
}

// The plate above a building. While the player's own base is out of sight, its plate becomes an arrow at the
// edge of the free screen.
class BuildPanel : public ElementPanel, public Qel::AnimationHelper::Notice
{
public:
    static const FieldTable& Fields();

    Ref<Qel::TextHelper> nameText;
    Ref<Qel::NodeHelper> helper;
    Ref<Qel::SelectImageHelper> imageHelper;
    std::vector<Ref<Qel::SelectColorHelper>> colorHelpers;
    Ref<SceneObject> common;
    Ref<SceneObject> track;
    Ref<::TrackBar> TrackBar;
    Ref<Image> image;
    Ref<Qel::NodeHelper> valueList;
    Ref<Qel::AnimationHelper> SimpleAnimationHelper;
    Vec2f valuesRoom;
    float plateMargins = 0;
    float clockWidth = 0;

    Ref<Velkarn::Elements::BuildElement> build;
    bool isBase = false;

    void Init(Velkarn::Elements::BuildElement& buildElement);
    void Set(Identity i, Group g, Relation r);
    // The kind of build, after its side.
    void SetKey(std::string_view n);
    void SetName(std::string_view n);
    void SetNum(int32_t num) override;
    // What has changed since shows for a moment; all of it on a new plate or after a new side.
    void ShowValue(const Json& arr);
    // The training clock runs from game time t for a seconds.
    void SetTime(float t, float a);
    // Stops the clock, full.
    void Clear();

    // With the name, while that shows.
    Extent PlateBox(Vec2f at) const override;
    Extent MarkBox() const override;

    std::string GetName() const override { return "Elements-Build"; }
    void Refresh(const Camera& camera) override;
    // First the name goes, then the plate.
    bool TakeLess() override;
    void Place() override;
    void OnUpdate() override;
    void OnStart(const std::string&) override {}
    void OnEnd(const std::string&) override;
    using Component::OnStart;

private:
    void FitPlate();
    bool IsOwnBase() const;
    void Settle(bool withName);
    void PlaceValues() const;
    void DropValues();
    void PlaceTrack();

    std::string name;
    Qel::LanguageWatch language;
    Json shownValues;
    // Where the build is seen, in pixels. The plate belongs on its top.
    Vec3f top;
    Vec2f foot;
    bool isNeutral = false;
    bool isNamed = false;
    // How far from there it had to slide when it was last placed.
    Vec2f lastSlid;
    bool showTime = false;
    float time = 0;
    float all = 0;
};
