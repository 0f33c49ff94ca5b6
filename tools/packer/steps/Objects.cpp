#include "tools/packer/Steps.h"

namespace {

// The text goes along as it stands, so that what the game finds wrong in it still has its line.
void PackObjects(SourceFile& file, AssetKind kind)
{
    const Json objects = file.ReadJson();
    if (objects.IsObject() || objects.IsArray())
        file.Add(kind, file.Bytes());
    else if (!objects.IsMissing())
        file.Mistake("a " + std::string(NameOf(kind)) + " must be an object or a list of objects");
}

}

void PackTemplate(SourceFile& file)
{
    PackObjects(file, AssetKind::Template);
}

void PackScene(SourceFile& file)
{
    PackObjects(file, AssetKind::Scene);
}
