/*
 * Keeps the chosen folders behind one mutex and falls back on defaults where none was set. The
 * data folder comes from the environment, the packaged one from the place of the program.
 */
#include "engine/base/files/Files.h"

#include <cstdlib>
#include <filesystem>
#include <mutex>

namespace {

struct Chosen
{
    std::mutex lock;
    std::string data;
    std::string packaged;
};

Chosen& GetChosen()
{
    static Chosen chosen;
    return chosen;
}

std::string DefaultData()
{
    const char* data = std::getenv("XDG_DATA_HOME");
    // A relative path is ignored. "/data" gives "/data/six-borders".
    if (data && *data == '/')
        return std::string(data) + "/six-borders";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : "") + "/.local/share/six-borders";
}

}

namespace Folders {

std::string Data()
{
    Chosen& chosen = GetChosen();
    const std::scoped_lock hold(chosen.lock);
    // The default is worked out once and then kept, so later changes of the environment do not
    // move the folder.
    if (chosen.data.empty())
        chosen.data = DefaultData();
    return chosen.data;
}

std::string Packaged()
{
    Chosen& chosen = GetChosen();
    const std::scoped_lock hold(chosen.lock);
    // Program takes no lock itself, so it can be called while this one is held.
    return chosen.packaged.empty() ? Program() + "/packaged" : chosen.packaged;
}

std::string Program()
{
    std::error_code ignored;
    // For "/opt/game/run" this is "/opt/game"; when the link cannot be read it is empty.
    return std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path();
}

void SetData(const std::string& folder)
{
    Chosen& chosen = GetChosen();
    const std::scoped_lock hold(chosen.lock);
    chosen.data = folder;
}

void SetPackaged(const std::string& folder)
{
    Chosen& chosen = GetChosen();
    const std::scoped_lock hold(chosen.lock);
    chosen.packaged = folder;
}

}
