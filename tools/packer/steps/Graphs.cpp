#include "game/match/graph/GraphProgram.h"
#include "tools/packer/Steps.h"

// A behaviour graph is read as the game will read it, and packed as a text.
void PackGraph(SourceFile& file)
{
    std::vector<std::string> mistakes;
    if (Graph::Program::Read(file.Bytes(), mistakes))
        file.Add(AssetKind::Text, file.Bytes());
    for (const std::string& mistake : mistakes)
        file.Mistake(mistake);
}
