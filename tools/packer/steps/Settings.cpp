#include "tools/packer/Steps.h"

void PackSettings(SourceFile& file)
{
    const Json settings = file.ReadJson();
    if (settings.IsObject())
        file.Add(AssetKind::Settings, file.Bytes());
    else if (!settings.IsMissing())
        file.Mistake("settings must be an object");
}
