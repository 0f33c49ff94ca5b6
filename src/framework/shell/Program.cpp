/*
 * Opens and closes the program and fills two steps of each frame. Open prepares the content on
 * another thread while the window opens on this one, and joins both before it goes on. The
 * constructor hooks ReadInput and Show into the frame, so RunFrame just notes the wanted drawing
 * and lets Frame::Run call them. Show draws when the picture differs from the last one, which
 * HasChanged finds out by drawing into a digest. The destructor undoes what Open has set up.
 */
#include "framework/shell/Program.h"

#include "engine/base/Clock.h"
#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "engine/base/maths/Random.h"
#include "engine/host/Application.h"
#include "engine/tree/Frame.h"
#include "engine/tree/assets/Scenes.h"
#include "engine/view/FrameDigest.h"
#include "engine/view/audio/AudioOutput.h"
#include "engine/view/input/InputEvent.h"
#include "engine/view/scene/SceneDrawing.h"
#include "engine/view/ui/Interface.h"
#include "engine/view/window/Screen.h"
#include "engine/view/window/Window.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemInput.h"

#include <future>

namespace Qel {

namespace {

Result<std::unique_ptr<Window>> OpenWindow(Program::Display display)
{
    if (display == Program::Display::None)
    {
        // No window will report a size, so a fixed one is set. The null pointer counts as success,
        // and later code tests for it.
        Screen::SetSize({1280, 720});
        return std::unique_ptr<Window>();
    }
    return Window::Open("Six Borders", {1280, 720},
                        display == Program::Display::Window ? Window::Kind::Visible
                                                            : Window::Kind::OffScreen);
}

void OpenContent(const Program::Setup& setup, std::shared_ptr<const Pack> pack)
{
    Frame::Start();
    if (setup.registerClasses)
        setup.registerClasses();
    Resources::Open(std::move(pack));
    LogTools::LoadSettings();
    Scenes::ReadAhead();
}

void CloseContent()
{
    // The reverse of OpenContent: the frame is finished while the resources are still open.
    Frame::Finish();
    AudioOutput::CloseDevice();
    Resources::CloseAll();
}

}

Result<std::unique_ptr<Program>> Program::Open(const Setup& setup)
{
    if (!setup.data.empty())
        Folders::SetData(setup.data);
    // Set before the content is prepared, so that random numbers drawn there repeat as well.
    if (setup.seed)
    {
        Random::Seed(*setup.seed);
        Clock::SetStep(setup.step);
    }
    const auto pack =
        Pack::Open((setup.packaged.empty() ? Folders::Packaged() : setup.packaged) + "/resources.pack");
    if (!pack)
        return Error{pack.ErrorText()};

    // The graphics driver takes its time to open a window. That needs nothing of what is prepared meanwhile.
    auto content = std::async(std::launch::async, [&] { OpenContent(setup, *pack); });
    auto window = OpenWindow(setup.display);
    // The task refers to setup and pack, so it has to end before any return. An exception from it
    // comes out here, and a failed window is dealt with after it, when the content is complete and
    // can be closed.
    content.get();
    if (!window)
    {
        CloseContent();
        return Error{window.ErrorText()};
    }
    if (setup.display == Display::Window)
        AudioOutput::OpenDevice();
    Application::Start();
    std::unique_ptr<Program> program(new Program(*std::move(window)));
    Interface::Start();
    return program;
}

Program::Program(std::unique_ptr<Window> window) : window(std::move(window))
{
    // The hooks hold this, so their connections are kept as a member. They are declared after the
    // window and thus cut before it is destroyed.
    steps.push_back(Frame::At(Frame::Step::Input, [this] { ReadInput(); }));
    steps.push_back(Frame::At(Frame::Step::Show, [this] { Show(); }));
}

Program::~Program()
{
    // Members outlive the destructor's body, so window and hooks still exist while the content
    // closes.
    CloseContent();
    Input::Reset();
    Clock::SetStep(0);
}

void Program::RunFrame(Drawing wanted)
{
    drawing = wanted;
    Frame::Run();
}

Picture Program::TakePicture()
{
    if (!window)
        throw std::logic_error("a program without a display has no picture");
    // Draws whatever the digest says and leaves it unchanged, so a picture doesn't count as a
    // shown frame.
    Draw(window->Painter(), Interface::Draw());
    return window->Painter().ReadPicture();
}

void Program::ReadInput()
{
    if (window)
        window->Update();
    else
        Input::BeginFrame();
    // After the window or Input has begun the new frame, so that the pointer is read from this
    // frame's input.
    SystemInput::Get().ReadPointer();
    if (window && window->IsClosed())
        Application::Close();
    if (window && window->IsEndWanted())
        Application::Quit();
}

void Program::Draw(Painter& painter, const DrawList& interface)
{
    // The painter is the window's own or a FrameDigest. As both go through here, the digest covers
    // the same calls as the picture. The interface comes last and lies on top.
    painter.BeginFrame(Screen::Size(), Screen::RenderScale(), Screen::QualityLevel() > 1);
    SceneDrawing::Draw(painter);
    painter.Draw(interface);
}

// Without a GPU, finding out what a frame holds costs a few percent of drawing it.
bool Program::HasChanged(const DrawList& interface)
{
    FrameDigest frame;
    Draw(frame, interface);
    const uint64_t digest = frame.Digest() + window->Painter().TextureEdits();
    // A change gives 0 and is drawn. The first equal frame gives 1, drawn just when there are
    // targets; the second gives 2 and is skipped. The limit of 2 keeps the count from growing
    // while nothing moves.
    equalFrames = std::exchange(shownDigest, digest) == digest ? std::min(equalFrames + 1, 2) : 0;
    // Once more after the last change, if a camera may show what a later one drew into a texture.
    return equalFrames < (frame.HasTargets() ? 2 : 1);
}

void Program::Show()
{
    if (!window || drawing == Drawing::Off)
        return;
    // Always skips HasChanged, so measured frames don't pay for the digest. An unseen window is
    // not drawn, but Present still runs.
    if (window->IsSeen())
        if (const DrawList& interface = Interface::Draw();
            drawing == Drawing::Always || HasChanged(interface))
            Draw(window->Painter(), interface);
    window->Present();
}

}
