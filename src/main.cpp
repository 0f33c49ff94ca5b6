#include "GameClasses.h"
#include "ProgramOptions.h"
#include "engine/base/Clock.h"
#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "engine/base/maths/Random.h"
#include "engine/host/Application.h"
#include "engine/tree/Frame.h"
#include "engine/tree/assets/Scenes.h"
#include "engine/view/audio/AudioOutput.h"
#include "engine/view/input/InputEvent.h"
#include "engine/view/scene/SceneDrawing.h"
#include "engine/view/ui/Interface.h"
#include "engine/view/window/Screen.h"
#include "engine/view/window/Window.h"
#include "framework/core/LogTools.h"

#include <cstdio>

namespace {

Result<void> OpenContent()
{
    const auto pack = Pack::Open(Folders::Packaged() + "/resources.pack");
    if (!pack)
        return Error{pack.ErrorText()};
    Resources::Open(*pack);
    Qel::LogTools::LoadSettings();
    return {};
}

Result<void> PlayInput(const std::string& path)
{
    const auto text = Files::Read(path);
    if (!text)
        return Error{text.ErrorText()};
    auto record = InputRecord::Read(*text, path);
    if (!record)
        return Error{record.ErrorText()};
    Input::Play(*std::move(record));
    return {};
}

void DrawFrame(Painter& painter)
{
    painter.BeginFrame(Screen::Size(), Screen::RenderScale(), Screen::QualityLevel() > 1);
    SceneDrawing::Draw(painter);
}

Result<void> RunFrames(const ProgramOptions& options, Window& window)
{
    const Connection steps[] = {
        Frame::At(Frame::Step::Input,
                  [&] {
                      window.Update();
                      if (window.IsCloseWanted())
                          Application::Quit();
                  }),
        Frame::At(Frame::Step::Drawing,
                  [&] {
                      if (window.IsSeen())
                          DrawFrame(window.Painter());
                  }),
        Frame::At(Frame::Step::Show,
                  [&] {
                      if (window.IsSeen())
                          window.Painter().Draw(Interface::Draw());
                      window.Present();
                  }),
    };
    Interface::Start();
    const auto loading = Scenes::Load(options.scene);
    const int64_t frames = options.frames.value_or(INT64_MAX);
    for (int64_t frame = 1; !Application::HasQuit() && frame <= frames; frame++)
    {
        // Everybody is told of the end, as when the player quits.
        if (frame == frames)
            Application::Quit();
        Frame::Run();
        if (!loading->ErrorText().empty())
            return Error{Format("{0}: {1}", options.scene, loading->ErrorText())};
    }
    if (options.screenshot.empty())
        return {};
    // Once more with smooth edges, which a machine without a GPU can't afford in every frame.
    Screen::SetQualityLevel(2);
    DrawFrame(window.Painter());
    window.Painter().Draw(Interface::Draw());
    return Files::Write(options.screenshot, WritePng(window.Painter().ReadPicture()));
}

Result<void> Run(const ProgramOptions& options)
{
    if (!options.data.empty())
        Folders::SetData(options.data);
    if (options.seed)
    {
        Random::Seed(int32_t(*options.seed));
        Clock::SetStep(1.0 / 60);
    }
    if (!options.input.empty())
        if (auto played = PlayInput(options.input); !played)
            return played;
    auto window = Window::Open("Six Borders", {1280, 720},
                               options.headless ? Window::Kind::OffScreen : Window::Kind::Visible);
    if (!window)
        return Error{window.ErrorText()};

    Frame::Start();
    RegisterGameClasses();
    if (!options.headless)
        AudioOutput::OpenDevice();
    auto result = OpenContent();
    Application::Start();
    if (result)
        result = RunFrames(options, **window);
    Frame::Finish();
    AudioOutput::CloseDevice();
    Resources::CloseAll();
    return result;
}

}

int main(int count, char** arguments)
{
    const auto options = ProgramOptions::Read(std::span(arguments + 1, arguments + count));
    if (!options)
    {
        std::fprintf(stderr, "%s\n", options.ErrorText().c_str());
        return 2;
    }
    if (options->help)
    {
        std::printf("game [flags]\n%s", ProgramOptions::Help().c_str());
        return 0;
    }
    const auto result = Run(*options);
    if (!result)
        std::fprintf(stderr, "%s\n", result.ErrorText().c_str());
    return result ? 0 : 1;
}
