#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/fields/OptionalField.h"
#include "engine/base/maths/Color.h"
#include "engine/tree/Component.h"
#include "engine/view/text/Font.h"

#include <optional>
#include <vector>

class SceneObject;

enum class ControlState : uint8_t
{
    Rest,
    Hover,
    Pressed,
    Disabled,
    Selected
};

// How one part of a control looks in one state. What is left out is as at rest, and what is left out there
// too is as the part itself was made.
struct StateLook
{
    static const FieldTable& Fields();

    std::optional<Color> color;
    std::optional<Vec2f> shift;
    std::optional<float> scale;
    std::optional<float> alpha;
    std::optional<bool> shown;
    std::optional<FontStyle> style;
};

struct StatePart
{
    static const FieldTable& Fields();

    Ref<SceneObject> part;
    StateLook rest;
    StateLook hover;
    StateLook pressed;
    StateLook disabled;
    StateLook selected;
};

// The looks of the control on the same object, all told by content:
//
//     "States": {"parts": [
//         {"part": "face", "rest": {"color": "#FFC24A"}, "hover": {"color": "#FFD071"},
//          "pressed": {"color": "#E9A52F", "shift": [0, -4]}, "disabled": {"color": "#37315A"}},
//         {"part": "lip", "disabled": {"shown": false}}]}
class States final : public Component
{
public:
    static const FieldTable& Fields();

    ControlState Current() const { return state; }
    // Colours and moves take a moment, except on controls that were not on screen yet.
    void Show(ControlState value);

    void OnEnable() override;
    void OnUpdate() override;

private:
    struct Applied
    {
        Color color;
        Vec2f shift;
        float scale = 1;
        float alpha = 1;
        bool isShown = true;
        FontStyle style = FontStyle::Regular;
    };
    void Remember();
    void Apply(size_t index, float progress);

    std::vector<StatePart> parts;
    std::vector<Applied> own;
    std::vector<Applied> before;
    std::vector<Applied> now;
    ControlState state = ControlState::Rest;
    float seconds = 0;
    float elapsed = 0;
};
