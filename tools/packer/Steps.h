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
    // What a file may hold, for `packer describe`.
    std::vector<const FieldTable*> (*tables)() = nullptr;
};
std::span<const Step> Steps();

std::vector<const FieldTable*> SettingsTables();
std::vector<const FieldTable*> SpriteTables();
std::vector<const FieldTable*> DrawingTables();
std::vector<const FieldTable*> MeshTables();
std::vector<const FieldTable*> NoteTables();
std::vector<const FieldTable*> MapTables();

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
