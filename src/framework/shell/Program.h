#pragma once

#include "engine/base/Result.h"
#include "engine/base/calls/Signal.h"
#include "engine/view/art/Picture.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class DrawList;
class Painter;
class Window;

namespace Qel {

// The running program: window, frame loop and packed content. main.cpp, tests and benchmarks all open it this
// way. One at a time; its end destroys the scene and all that is ProcessWide.
class Program
{
public:
    enum class Display
    {
        Window,
        OffScreen,
        None // nothing can be drawn; played input still arrives
    };
    struct Setup
    {
        // Registers the classes that the scenes name, such as RegisterGameClasses.
        void (*registerClasses)() = nullptr;
        Display display = Display::OffScreen;
        // With a seed the run repeats exactly: every frame lasts one step, and none sleeps.
        std::optional<int32_t> seed = {};
        double step = 1.0 / 60;
        // Empty for the player's data folder, and for the content beside the program.
        std::string data = {};
        std::string packaged = {};
    };
    enum class Drawing
    {
        On,     // unless the frame looks like the one before
        Always, // for measuring
        Off
    };

    static Result<std::unique_ptr<Program>> Open(const Setup& setup);
    ~Program();

    void RunFrame(Drawing drawing = Drawing::On);
    // Draws the scene as it stands. Needs a display.
    Picture TakePicture();

private:
    explicit Program(std::unique_ptr<Window> window);
    bool HasChanged(const DrawList& interface);
    void ReadInput();
    static void Draw(Painter& painter, const DrawList& interface);
    void Show();

    std::unique_ptr<Window> window;
    std::vector<Connection> steps;
    Drawing drawing = Drawing::On;
    uint64_t shownDigest = 0;
    int32_t equalFrames = 0;
};

}
