#include "engine/view/ViewContent.h"
#include "engine/view/art/Sprite.h"
#include "engine/view/audio/AudioClip.h"
#include "engine/view/audio/AudioMixer.h"
#include "engine/view/text/Font.h"
#include "tools/packer/Steps.h"

namespace {

// Everything goes along as it stands; reading it once tells an author's mistake before the game does.
void PackChecked(SourceFile& file, AssetKind kind, const Assets::Loader& read)
{
    if (const auto asset = read(file.Name(), file.Bytes()); !asset)
        file.Mistake(asset.ErrorText());
    else
        file.Add(kind, file.Bytes());
}

}

void PackTexture(SourceFile& file)
{
    PackChecked(file, AssetKind::Texture, ViewContent::ReadTexture);
}

std::vector<const FieldTable*> MeshTables()
{
    return {&ViewContent::MeshFields()};
}

void PackMesh(SourceFile& file)
{
    PackChecked(file, AssetKind::Mesh, ViewContent::ReadMesh);
}

void PackSound(SourceFile& file)
{
    if (file.HasExtension(".json"))
        PackNotes(file);
    else
        PackChecked(file, AssetKind::Audio, AudioClip::Read);
}

void PackMixer(SourceFile& file)
{
    PackChecked(file, AssetKind::Mixer, AudioMixer::Read);
}

void PackFont(SourceFile& file)
{
    PackChecked(file, AssetKind::Font, Font::Read);
}

std::vector<const FieldTable*> SpriteTables()
{
    return {&Sprite::Fields()};
}

// These two name other assets, which are not there yet while packing.
void PackSprite(SourceFile& file)
{
    if (!file.ReadJson().IsMissing())
        file.Add(AssetKind::Sprite, file.Bytes());
}

void PackMaterial(SourceFile& file)
{
    if (!file.ReadJson().IsMissing())
        file.Add(AssetKind::Material, file.Bytes());
}
