#pragma once

#include "engine/base/fields/FieldTable.h"
#include "tools/packer/SourceFile.h"

#include <span>
#include <string_view>

// How the files of one folder of the content become assets. A new kind of content is one file in steps/, with
// its function declared here and its line in Steps.cpp.
struct Step
{
    std::string_view folder;
    void (*pack)(SourceFile& file);
};
std::span<const Step> Steps();
// What each class of settings may hold.
std::vector<const FieldTable*> SettingsTables();

void PackSettings(SourceFile& file);
void PackText(SourceFile& file);
void PackTable(SourceFile& file);
void PackTemplate(SourceFile& file);
void PackScene(SourceFile& file);
void PackTexture(SourceFile& file);
void PackSprite(SourceFile& file);
void PackDrawings(SourceFile& file);
void PackMaterial(SourceFile& file);
void PackMesh(SourceFile& file);
void PackSound(SourceFile& file);
void PackNotes(SourceFile& file);
void PackMixer(SourceFile& file);
void PackFont(SourceFile& file);
void PackMaps(SourceFile& file);
void PackGraph(SourceFile& file);
