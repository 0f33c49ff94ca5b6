#include "GameClasses.h"
#include "ProgramOptions.h"
#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/files/FolderLock.h"
#include "engine/host/Application.h"
#include "engine/tree/assets/Scenes.h"
#include "engine/view/input/InputEvent.h"
#include "framework/shell/Program.h"
#include "framework/startup/Project.h"

#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

namespace {

using Qel::Program;

// The display's socket would else take the place of a closed one, and get what libraries print there.
void OpenClosedStreams()
{
    int lowest = 0;
    while (lowest >= 0 && lowest <= STDERR_FILENO)
        lowest = open("/dev/null", O_RDWR);
    close(lowest);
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

Result<void> RunFrames(const ProgramOptions& options, Program& program, const Loading& scene)
{
    const int64_t frames = options.frames.value_or(INT64_MAX);
    constexpr int64_t mostBlindFrames = 8;
    bool isShown = false;
    for (int64_t frame = 1; !Application::HasQuit() && frame <= frames; frame++)
    {
        // Components are notified of the end, as when the player quits.
        if (frame == frames)
            Application::Quit();
        // The first page takes a few frames to get its texts. Drawing those would only delay it.
        isShown = isShown || frame > mostBlindFrames || Qel::Project::CurrentPage();
        program.RunFrame(isShown ? Program::Drawing::On : Program::Drawing::Off);
        if (!scene.ErrorText().empty())
            return Error{Format("{0}: {1}", options.scene, scene.ErrorText())};
    }
    if (options.screenshot.empty())
        return {};
    return Files::Write(options.screenshot, WritePng(program.TakePicture()));
}

Result<void> Run(const ProgramOptions& options)
{
    if (!options.input.empty())
        if (auto played = PlayInput(options.input); !played)
            return played;
    if (!options.data.empty())
        Folders::SetData(options.data);
    // Each of two would undo what the other one stores.
    const FolderLock lock(Folders::Data());
    if (lock.IsTaken())
        return Error{"The game is already running. Another one needs a folder of its own: --data FOLDER"};
    // A player's terminal shows only why the game cannot run.
    if (!options.headless && !options.log)
    {
        Log::AddFileSink(Folders::Data() + "/game.log");
        Log::SetConsole(false);
    }
    // First, so that it is read while the window opens.
    const auto scene = Scenes::Load(options.scene);
    const auto program =
        Program::Open({.registerClasses = RegisterGameClasses,
                       .display = options.headless ? Program::Display::OffScreen : Program::Display::Window,
                       .seed = options.seed});
    if (!program)
        return Error{program.ErrorText()};
    return RunFrames(options, **program, *scene);
}

}

int main(int count, char** arguments)
{
    OpenClosedStreams();
    const auto options = ProgramOptions::Read(std::span(arguments + 1, arguments + count));
    if (!options)
    {
        std::fprintf(stderr, "%s\n", options.ErrorText().c_str());
        return 2;
    }
    if (options->help)
    {
        std::printf("./play [flags]                  play the game\n"
                    "./play online [NAME] [flags]    play it online, on servers of this machine\n%s",
                    ProgramOptions::Help().c_str());
        return 0;
    }
    const auto result = Run(*options);
    if (!result)
        std::fprintf(stderr, "%s\n", result.ErrorText().c_str());
    return result ? 0 : 1;
}
