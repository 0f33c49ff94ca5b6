#include "tools/packer/Steps.h"

// Texts and bytes that the game reads as they stand.
void PackText(SourceFile& file)
{
    if (!file.HasExtension(".json") || !file.ReadJson().IsMissing())
        file.Add(AssetKind::Text, file.Bytes());
}
