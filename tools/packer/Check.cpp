#include "GameClasses.h"
#include "engine/base/Log.h"
#include "engine/base/Resources.h"
#include "engine/tree/Frame.h"
#include "engine/tree/ObjectFile.h"
#include "tools/packer/Packer.h"

namespace {

void CheckFolder(const std::string& folder, Mistakes& mistakes)
{
    for (const std::string& name : Files::List(folder))
    {
        const std::string path = folder + "/" + name;
        if (Files::IsFolder(path))
        {
            CheckFolder(path, mistakes);
            continue;
        }
        const Log::Capture log;
        const auto text = Files::Read(path);
        const auto objects = ObjectFile::Read(path, text ? *text : "");
        if (!objects)
            mistakes.Add(path, objects.ErrorText());
        for (const Log::Line& line : log.Lines())
            mistakes.AddLine(line.text);
    }
}

}

void CheckObjects(const std::string& content, const std::string& pack, Mistakes& mistakes)
{
    const auto opened = Pack::FromBytes(pack, content);
    if (!opened)
        return mistakes.Add(content, opened.ErrorText());
    Log::SetConsole(false);
    Frame::Start();
    RegisterGameClasses();
    Resources::Open(*opened);
    CheckFolder(content + "/templates", mistakes);
    CheckFolder(content + "/scenes", mistakes);
    Frame::Finish();
}
