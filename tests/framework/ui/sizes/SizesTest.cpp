/*
 * Checks how a canvas adapts to real screen sizes and how boxes adapt to their children. A frame
 * after each resize lets the canvas compute its scale and pass the shape on to the camera's view
 * rule; the results are read back from the shared SystemInput. The box test needs no frame, since
 * it calls Refresh itself.
 */
#include "engine/tree/Classes.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/layout/Canvas.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/sizes/AdaptiveSize.h"
#include "framework/ui/sizes/CanvasSize.h"
#include "tests/framework/ui/WidgetTest.h"

using namespace Qel;

class SizesTest : public WidgetTest
{
};

TEST_F(SizesTest, TheCanvasFitsEveryScreen)
{
    // The layout names a Camera component, so the type is registered before Open.
    Classes::AddComponent<::Camera>();
    const ::SceneObject* root = Open(R"([{"components": [{"Canvas": {"resolution": [1920, 1080]}},
        {"CanvasSize": {"value": 0.5, "min": 0, "max": 1, "full": [16, 0, 16, 10], "sizeList": ["#view"]}}]},
        {"id": "view", "components": [{"Camera": {}},
            {"ViewSize": {"camera": "#view", "min": 30, "max": 40, "main": true, "width": 800, "height": 600}}]}])");
    const SystemInput& input = SystemInput::Get();
    const struct
    {
        Vec2i screen;
        float scale;
        float view;
    } cases[] = {
        {{1920, 1080}, 1, 40}, {{2400, 1080}, 1.025f, 40}, {{960, 1080}, 0.5f, 30}, {{3840, 1080}, 1, 40}};
    for (const auto& [screen, scale, view] : cases)
    {
        Screen::SetSize(screen);
        RunFrame();
        EXPECT_NEAR(input.scale, scale, 0.001) << screen.x;
        EXPECT_NEAR(root->Child(0)->Find<::Canvas>()->Scale(), scale, 0.001);
        // The full margins are in canvas units and shrink with the scale: at 960 by 1080 and scale
        // 0.5 the usable area runs from (8, 0) to (952, 1075).
        EXPECT_THAT(input.screenMin, IsAt(16 * input.scale, 0));
        EXPECT_THAT(input.screenMax,
                    IsAt(float(screen.x) - 16 * input.scale, float(screen.y) - 10 * input.scale));
        EXPECT_EQ(input.view, view) << screen.x;
    }

    // Buttons of content set and tell the size of the picture.
    const Log::Capture log;
    Classes::Send(*root->Child(1), "UpdateResolution");
    Classes::Send(*root->Child(1), "Console");
    EXPECT_EQ(log.Count("width:800 height:600"), 1u);
    // Screen is shared, so the 800 by 600 set above must not reach later tests.
    Screen::SetResolution({1000, 500}, false, 60);
}

TEST_F(SizesTest, BoxesGrowWithTheirContent)
{
    const std::string text = R"([{"id": "box", "components": [{"Rect": {"size": [50, 50]}},
        {"AdaptiveSize": {"offset": [0, 20], "max": [0, 150], "verticalType": "{0}", "horizontalType": "Max",
                          "auto": true, "location": "#tag"}}], "children": [
            {"components": [{"Rect": {"size": [80, 100]}}, {"AdaptiveSize": {}}]},
            {"components": [{"Rect": {"size": [40, 60]}}, {"AdaptiveSize": {}}]}]},
        {"id": "tag", "components": [{"Rect": {}}, {"LocationExtend": {"Rect": "#box", "top": true}}]}])";
    // Sum gives 100 + 60 + 20 = 180, cut to the limit of 150; Max gives 100 + 20 = 120. The width
    // is the wider child's 80, as a limit of 0 does not restrict it.
    for (const auto& [type, height] : {std::pair("Sum", 150), std::pair("Max", 120)})
    {
        const ::SceneObject* root = Open(Format(text, type));
        const ::SceneObject& box = *root->Child(0);
        box.Find<AdaptiveSize>()->Refresh();
        EXPECT_THAT(box.Find<::Rect>()->Size(), IsAt(80, height));
        // The tag sits in the middle of the top edge, so it has to move along when the height
        // changes.
        EXPECT_THAT(root->Child(1)->Position(), IsAt(box.Position().x, box.Position().y + float(height) / 2));
    }
}
