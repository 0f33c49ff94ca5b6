#include "engine/base/Log.h"
#include "tools/packer/Packer.h"
#include "tools/packer/RuleTables.h"

#include <cstdio>

namespace {

// In place of what an earlier run left there.
Result<void> WriteFolder(const std::string& folder, std::vector<Files::Part> parts)
{
    for (Files::Part& part : parts)
        part.path = folder + "/" + part.path;
    if (auto cleared = Files::Delete(folder); !cleared)
        return cleared;
    return Files::WriteSet(parts, Files::Durable::No);
}

int Fail(const std::string& text)
{
    std::fprintf(stderr, "%s\n", text.c_str());
    return 1;
}

int PackContent(const std::string& content, const std::string& output)
{
    if (!Files::IsFolder(content))
        return Fail(content + ": there is no such folder");

    // The game's classes log as they read; what is wrong is reported as a mistake.
    Log::SetConsole(false);
    Mistakes mistakes;
    std::vector<Files::Part> packaged = MirrorFolder(content + "/raw", mistakes);
    std::vector<PackEntry> assets = PackKinds(content, {"raw", "server"}, mistakes);
    // A row that could not be read would be reported again by all that name it.
    if (const std::vector<RuleTable> tables = RuleTablesOf(assets);
        !tables.empty() && mistakes.Lines().empty())
    {
        CheckRuleTables(content, tables, mistakes);
        packaged.push_back({"data.zip", DataZipOf(tables)});
    }
    packaged.push_back({"resources.pack", Pack::Write(std::move(assets))});
    std::vector<Files::Part> server = MirrorFolder(content + "/server", mistakes);
    AddReleases(server, content, output + "/server");

    // What is missing from the pack would be told again by all that refer to it.
    if (mistakes.Lines().empty())
    {
        std::vector<std::string_view> packs = {packaged.back().bytes};
        for (const Files::Part& part : server)
            if (part.path.find("Bundle/Android/") != part.path.npos)
                packs.push_back(part.bytes);
        CheckObjects(content, packs, mistakes);
    }

    int status = 0;
    for (const std::string& mistake : mistakes.Lines())
        status = Fail(mistake);
    if (status != 0)
        return status;
    for (auto& [name, parts] : {std::pair("/packaged", &packaged), std::pair("/server", &server)})
        if (auto written = WriteFolder(output + name, std::move(*parts)); !written)
            return Fail(written.ErrorText());
    return 0;
}

}

int main(int count, char** arguments)
{
    const std::vector<std::string> words(arguments + 1, arguments + count);
    if (!words.empty() && words.front() == "describe")
    {
        const auto text = Describe(words.size() > 1 ? words[1] : "");
        if (!text)
            return Fail(text.ErrorText());
        std::fputs(text->c_str(), stdout);
        return 0;
    }
    if (words.size() == 2)
        return PackContent(words[0], words[1]);
    return Fail("packer CONTENT OUTPUT\n"
                "Packs the folder CONTENT into OUTPUT/packaged, for the program, and OUTPUT/server, for an "
                "HTTP server.\n\n"
                "packer describe [CLASS]\n"
                "Tells what content may set on a class; without one, the names of all classes.");
}
