#include "GameClasses.h"
#include "engine/base/Log.h"
#include "engine/base/files/Resources.h"
#include "engine/tree/Frame.h"
#include "engine/tree/templates/ObjectFile.h"
#include "tools/packer/Packer.h"
#include "tools/packer/PageCheck.h"

namespace {

void CheckFile(const std::string& path, Mistakes& mistakes)
{
    const Log::Capture log;
    const auto text = Files::Read(path);
    const auto objects = ObjectFile::Read(path, text ? *text : "");
    if (!objects)
        mistakes.Add(path, objects.ErrorText());
    for (const Log::Line& line : log.Lines())
        mistakes.AddLine(line.text);
}

// With the templates and scenes of bundles, wherever they lie.
void CheckFolder(const std::string& content, const std::string& folder, bool holdsObjects, Mistakes& mistakes)
{
    for (const std::string& name : Files::List(folder))
    {
        const std::string path = folder + "/" + name;
        if (Files::IsFolder(path))
            CheckFolder(content, path, holdsObjects || name == "templates" || name == "scenes", mistakes);
        else if (holdsObjects)
        {
            CheckFile(path, mistakes);
            if (folder.ends_with("/scenes"))
                CheckPage(content, path, mistakes);
        }
    }
}

}

void CheckObjects(const std::string& content, const std::vector<std::string_view>& packs, Mistakes& mistakes)
{
    Log::SetConsole(false);
    Frame::Start();
    RegisterGameClasses();
    for (const std::string_view pack : packs)
        Resources::Open(*Pack::FromBytes(std::string(pack), content));
    CheckFolder(content, content + "/templates", true, mistakes);
    CheckFolder(content, content + "/scenes", true, mistakes);
    CheckFolder(content, content + "/server", false, mistakes);
    Frame::Finish();
}
