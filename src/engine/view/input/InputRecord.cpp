/*
 * Reads and writes input records as text, one event a line: frame number, event name, then a code,
 * numbers or text. Read splits the text into lines and ReadLine takes each apart word by word;
 * Write builds the same lines from the entries. FormOf tells both directions what follows a name,
 * and the name tables turn words into values and back, so a new kind of event needs its place in
 * both.
 */
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "engine/view/input/InputEvent.h"

#include <algorithm>
#include <optional>

namespace {

using Kind = InputEvent::Kind;

// How many numbers follow the name, with the code first where there is one.
struct Form
{
    bool hasCode;
    bool isKey;
    int numbers;
};

// The default covers fingers and buttons, which have a code and a place. A kind without them needs
// its own case, or its lines would be read wrongly.
Form FormOf(Kind kind)
{
    switch (kind)
    {
    case Kind::MouseMove:
    case Kind::Scroll:
        return {false, false, 2};
    case Kind::KeyDown:
    case Kind::KeyRepeat:
    case Kind::KeyUp:
        return {true, true, 0};
    case Kind::Text:
    case Kind::ReleaseAll:
        return {false, false, 0};
    case Kind::Acceleration:
        return {false, false, 3};
    default:
        return {true, false, 2};
    }
}

std::optional<int> ValueOf(std::span<const EnumName> names, std::string_view name)
{
    for (const EnumName& entry : names)
        if (entry.name == name)
            return entry.value;
    return {};
}

// Cuts the first word off rest: "12 KeyDown A" gives "12" and leaves "KeyDown A". Two spaces in a
// row give an empty word, which the number readers then have to judge.
std::string_view NextWord(std::string_view& rest)
{
    const size_t end = std::min(rest.find(' '), rest.size());
    const std::string_view word = rest.substr(0, end);
    // Skips the space as well, but no further than the end, since remove_prefix must not go beyond
    // it.
    rest.remove_prefix(std::min(end + 1, rest.size()));
    return word;
}

Result<int32_t> ReadCode(std::string_view word, const Form& form)
{
    // Names go first; a number serves for keys that have none. CodeText writes by the same rule.
    if (form.isKey)
        if (const auto named = ValueOf(NamesOf(Key()), word))
            return *named;
    const auto number = Text::ParseInt(word);
    if (!number || *number < 0 || *number > 0xFFFF)
        return Error{Format("\"{0}\" is no {1}", word, form.isKey ? "key" : "number of a finger or button")};
    return int32_t(*number);
}

// The words must be taken in this order, as each NextWord shortens the line for the next step.
Result<InputRecord::Entry> ReadLine(std::string_view line)
{
    InputRecord::Entry entry;
    const std::string_view frame = NextWord(line);
    const auto number = Text::ParseInt(frame);
    if (!number || *number < 0)
        return Error{Format("\"{0}\" is no frame number", frame)};
    entry.frame = *number;

    const std::string_view name = NextWord(line);
    const auto kind = ValueOf(NamesOf(Kind()), name);
    if (!kind)
        return Error{Format("there is no event \"{0}\"", name)};
    entry.event.kind = Kind(*kind);
    if (entry.event.kind == Kind::Text)
    {
        // The rest as it stands, with its spaces, so it must not go through NextWord.
        entry.event.text = line;
        return entry;
    }

    const Form form = FormOf(entry.event.kind);
    if (form.hasCode)
    {
        const auto code = ReadCode(NextWord(line), form);
        if (!code)
            return Error{code.ErrorText()};
        entry.event.code = *code;
    }
    // In the order of the text, so the loop fills x and y for two numbers and z as well for three.
    float* const parts[] = {&entry.event.place.x, &entry.event.place.y, &entry.event.place.z};
    for (int i = 0; i < form.numbers; i++)
    {
        const std::string_view word = NextWord(line);
        const auto part = Text::ParseNumber(word);
        if (!part)
            return Error{Format("\"{0}\" is no number", word)};
        *parts[i] = float(*part);
    }
    // What is left over is an error: "5 KeyUp 300 7" fails because of the 7.
    if (!line.empty())
        return Error{Format("\"{0}\" is too much", line)};
    return entry;
}

std::string CodeText(const InputEvent& event, const Form& form)
{
    if (form.isKey)
        if (const std::string_view name = NameOf(Key(event.code)); !name.empty())
            return std::string(name);
    return std::to_string(event.code);
}

}

// The argument only picks the overload. The numbers must match the values of Kind, since ReadLine
// casts them straight to it.
std::span<const EnumName> NamesOf(InputEvent::Kind)
{
    static constexpr EnumName names[] = {
        {0, "TouchDown"},  {1, "TouchMove"}, {2, "TouchUp"},       {3, "TouchCancel"}, {4, "MouseMove"},
        {5, "ButtonDown"}, {6, "ButtonUp"},  {7, "Scroll"},        {8, "KeyDown"},     {9, "KeyRepeat"},
        {10, "KeyUp"},     {11, "Text"},     {12, "Acceleration"}, {13, "ReleaseAll"}};
    return names;
}

Result<InputRecord> InputRecord::Read(std::string_view text, std::string_view source)
{
    InputRecord record;
    int number = 0;
    while (!text.empty())
    {
        // Counts empty lines and remarks too, so that an error names the line an editor shows.
        number++;
        // The last line may lack its line break; then it reaches to the end of the text.
        const size_t end = std::min(text.find('\n'), text.size());
        std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        if (line.ends_with('\r'))
            line.remove_suffix(1);
        if (line.empty() || line[0] == '#')
            continue;
        auto entry = ReadLine(line);
        // The first bad line ends the reading, and nothing of the record is returned.
        if (!entry)
            return Error{Format("{0}:{1}: {2}", source, number, entry.ErrorText())};
        record.entries.push_back(*std::move(entry));
    }
    return record;
}

std::string InputRecord::Write() const
{
    std::string text;
    for (const Entry& entry : entries)
    {
        const InputEvent& event = entry.event;
        text += std::to_string(entry.frame) + " " + std::string(NameOf(event.kind));
        const Form form = FormOf(event.kind);
        if (form.hasCode)
            text += " " + CodeText(event, form);
        const float parts[] = {event.place.x, event.place.y, event.place.z};
        for (int i = 0; i < form.numbers; i++)
            text += " " + Text::FromNumber(parts[i]);
        if (event.kind == Kind::Text)
            text += " " + event.text;
        text += "\n";
    }
    return text;
}
