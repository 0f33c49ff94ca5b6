#include "tools/packer/Steps.h"

#include "engine/view/text/Font.h"

// TrueType and OpenType files; the game's own font is the one called "Default".
void PackFont(SourceFile& file)
{
    if (auto font = Font::FromBytes(file.Bytes()))
        file.Add(AssetKind::Font, file.Bytes());
    else
        file.Mistake(font.ErrorText());
}
