#pragma once

#include "engine/base/json/JsonNode.h"

// A false answer ends the parsing; the problem tells why.
class JsonParser
{
public:
    JsonParser(std::string_view text, JsonPlaces* places)
        : start(text.data()), at(start), end(start + text.size()), places(places), counted(start)
    {
    }

    Result<Json> Parse();

private:
    static constexpr int deepestNesting = 200;

    bool Fail(const char* text)
    {
        problem = text;
        return false;
    }
    Error Failure() const;

    void SkipSpace()
    {
        while (at != end && (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t'))
            at++;
    }
    bool Skip(char wanted)
    {
        SkipSpace();
        if (at == end || *at != wanted)
            return false;
        at++;
        return true;
    }

    bool Value(Json& out);
    bool Word(std::string_view word, Json value, Json& out);
    bool Number(Json& out);
    bool String(std::string_view& out);
    bool Escape(std::string& out);
    bool FourDigits(uint32_t& out);
    bool Array(Json& out);
    bool Object(Json& out);
    void NotePlace(const Json& holder, size_t index);

    const char* const start;
    const char* at;
    const char* const end;
    const char* problem = "";
    int depth = 0;
    // Holds a text that does not stand in the source as it is.
    std::string buffer;

    JsonPlaces* const places;
    // Lines are counted up to here.
    const char* counted;
    int line = 1;
};
