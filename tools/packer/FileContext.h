#pragma once

#include "engine/base/fields/FieldTable.h"
#include "tools/packer/SourceFile.h"

// For reading a file's document through field tables: their reports become its mistakes, with their lines.
class FileContext : public FieldContext
{
public:
    explicit FileContext(const SourceFile& file) : source(file), document(file.ReadJson(&places)) {}

    // Missing, with the mistake told, when the file holds none.
    const Json& Document() const { return document; }

    void Report(const std::string& text) override { source.Mistake(text); }
    int LineOf(const Json& holder, size_t index) override { return places.LineOf(holder, index); }

private:
    const SourceFile& source;
    JsonPlaces places;
    Json document;
};
