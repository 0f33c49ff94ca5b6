/*
 * Loads the templates and scenes of a content folder with the engine itself and gathers what the
 * engine logs or refuses into one Mistakes. The packs must be open before NameCheck is built,
 * because its constructor already looks up assets in the resources. Scenes go through the page
 * check as well, and the maps and their table through checks of their own, before the engine is
 * shut down.
 */
#include "GameClasses.h"
#include "engine/base/Log.h"
#include "engine/base/files/Resources.h"
#include "engine/tree/Frame.h"
#include "engine/tree/templates/ObjectFile.h"
#include "tools/packer/NameCheck.h"
#include "tools/packer/Packer.h"
#include "tools/packer/PageCheck.h"
#include "tools/packer/maps/MapCheck.h"

namespace {

void CheckFile(const std::string& path, const NameCheck& names, Mistakes& mistakes)
{
    // Must stand before the read, so that what is logged while the file is read and built can be
    // copied into the mistakes below, also when reading fails.
    const Log::Capture log;
    const auto read = Files::Read(path);
    const std::string text = read ? *read : "";
    const auto objects = ObjectFile::Read(path, text);
    for (const Log::Line& line : log.Lines())
        mistakes.AddLine(line.text);
    if (!objects)
        return mistakes.Add(path, objects.ErrorText());
    for (const auto& object : *objects)
        names.CheckObject(path, text, *object);
}

// The files below the folders of one kind, also those of bundles.
void FindFiles(const std::string& folder, std::string_view kind, bool isOfKind,
               std::vector<std::string>& found)
{
    // Once a folder has the name of the kind, whatever lies below it counts: in
    // server/a/scenes/b/Shop.json the flag turns true at scenes and stays true in b.
    for (const std::string& name : Files::List(folder))
    {
        const std::string path = folder + "/" + name;
        if (Files::IsFolder(path))
            FindFiles(path, kind, isOfKind || name == kind, found);
        else if (isOfKind)
            found.push_back(path);
    }
}

std::vector<std::string> FilesOfKind(const std::string& content, const std::string& kind)
{
    std::vector<std::string> found;
    FindFiles(content + "/" + kind, kind, true, found);
    FindFiles(content + "/server", kind, false, found);
    return found;
}

}

void CheckObjects(const std::string& content, const std::vector<std::string_view>& packs, Mistakes& mistakes)
{
    Frame::Start();
    RegisterGameClasses();
    for (const std::string_view pack : packs)
        Resources::Open(*Pack::FromBytes(std::string(pack), content));
    const std::vector<std::string> scenes = FilesOfKind(content, "scenes");
    const NameCheck names(content, scenes, mistakes);
    for (const std::string& path : FilesOfKind(content, "templates"))
        CheckFile(path, names, mistakes);
    for (const std::string& path : scenes)
    {
        CheckFile(path, names, mistakes);
        CheckPage(content, path, mistakes);
    }
    for (const std::string& path : FilesOfKind(content, "maps"))
        // The others are played online, where the server says what stands on them.
        if (path.ends_with("/Campaign.json"))
            CheckMaps(path, mistakes);
    CheckMapTable(content + "/tables/mapChallenge.json", mistakes);
    Frame::Finish();
}
