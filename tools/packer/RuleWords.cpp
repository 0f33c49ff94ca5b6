/*
 * Replaces, in place, the words in a table's JSON rows with the numbers that the rules use. The
 * file's name decides how much is done: "attrGroup" rows are rewritten in full, "attr" rows get
 * their type, and rows of other tables are searched for attribute keys. Attribute words come from
 * tables/attr.json and last for the whole file. Variables belong to one group, so ReplaceGroup
 * fills them before it touches that group's rules. Lookups end in CodeOf, which reports an unknown
 * word and carries on with 0, so one run can tell several mistakes.
 */
#include "tools/packer/RuleWords.h"

#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "framework/attributes/definitions/AttrGroup.h"
#include "framework/attributes/definitions/AttrInfo.h"
#include "game/rules/battle/ActionProcesses.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/battle/Global.h"

#include <algorithm>

namespace {

using namespace Qel::MapData::Strategy;

struct Word
{
    std::string text;
    int32_t code;
};
using Words = std::vector<Word>;

// The words passed in stay in front and the enum's names follow, so a sign and a name can stand
// for the same code.
Words WordsOf(std::span<const EnumName> names, Words words = {})
{
    for (const EnumName& entry : names)
        words.push_back({std::string(entry.name), entry.value});
    return words;
}

template <class E>
Word Sign(const char* text, E value)
{
    return {text, static_cast<int32_t>(value)};
}

Words Actions()
{
    using enum Qel::AttrComputeAction;
    return WordsOf(NamesOf(Add), {Sign("=", Equal), Sign("+=", Add), Sign("-=", Subtract),
                                  Sign("*=", Multiply), Sign("/=", Divide)});
}

Words Comparisons()
{
    using enum Qel::AttrConditionCompute;
    return WordsOf(NamesOf(EQUAL), {Sign("==", EQUAL), Sign("!=", NO_EQUAL), Sign(">", GREATER),
                                    Sign("<", LESS), Sign(">=", GREATER_EQUAL), Sign("<=", LESS_EQUAL)});
}

// The same comparison, but with a variable.
int32_t WithVariable(int32_t comparison)
{
    const auto names = NamesOf(Qel::AttrConditionCompute());
    // The twin is found by its name: GREATER looks for GREATER_VAR. A comparison without a twin,
    // such as one already written with _VAR, keeps its code.
    const std::string name = Format("{0}_VAR", NameOf(static_cast<Qel::AttrConditionCompute>(comparison)));
    const auto found = std::ranges::find(names, name, &EnumName::name);
    return found == names.end() ? comparison : found->value;
}

// The texts that may rise over whom a rule changes.
Words RisingTexts()
{
    Words words;
    // Codes are taken to run from 0 without a gap. The first one that converts to TEXT ends the
    // list and is not a word itself.
    for (int32_t code = 0; OVERLAY_TEXT_TYPE::Convert(code) != OVERLAY_TEXT_TYPE::TEXT; code++)
        words.push_back({std::string(OVERLAY_TEXT_TYPE::Convert(code)), code});
    return words;
}

// Keeps references to the file and its places, so it must not outlive them.
class RuleWords
{
public:
    RuleWords(const SourceFile& file, const JsonPlaces& places) : file(file), places(places)
    {
        const Json rows = file.ReadOther("tables/attr.json");
        for (size_t i = 0; i < rows.Count(); i++)
            attributes.push_back({rows[i]["key"].ToText(), rows[i]["id"].ToInt()});
    }

    // Walks the whole value and changes it where it stands. Numbers are left alone, so meeting a
    // replaced item again does no harm.
    void ReplaceAttributes(const Json& json) const
    {
        // Recognised by shape at any depth: with id 7 for "defense", ["attr", "defense", 150]
        // becomes ["attr", 7, 150].
        if (json.IsArray() && json.Count() == 3 && json[0].TextView() == "attr")
            ReplaceWord(json, 1, attributes, "attribute");
        for (size_t i = 0; i < json.Count(); i++)
        {
            const Json item = json.At(i);
            if (json.IsObject() && IsAttributeList(json.NameAt(i)))
                for (size_t k = 0; k < item.Count(); k++)
                    ReplaceWord(item.At(k), 0, attributes, "attribute");
            if (json.IsObject() && json.NameAt(i).ends_with("Effect"))
                CheckEffects(item);
            ReplaceAttributes(item);
        }
    }

    // The variables must be known before the rules are read, since parameters, conditions and
    // computes may all name them.
    void ReplaceGroup(const Json& group, int line)
    {
        ReplaceType(group, NamesOf(GroupType()), line);
        variables.clear();
        const Json names = group["variables"];
        // A variable's number is its place: ["amount", "index"] gives amount 0 and index 1, and a
        // varLength of 2.
        for (size_t i = 0; i < names.Count(); i++)
            variables.push_back({names[i].ToText(), static_cast<int32_t>(i)});
        // A group that lists no variables keeps the varLength its author wrote.
        if (group.Remove("variables"))
            group.Set("varLength", names.Count());

        const Json rules = group["logicList"];
        for (size_t i = 0; i < rules.Count(); i++)
        {
            ReplaceParam(rules[i], places.LineOf(rules, i));
            ReplaceConditions(rules[i]["condition"]);
            ReplaceComputes(rules[i]["compute"]);
        }
    }

    void ReplaceType(const Json& row, std::span<const EnumName> names, int line) const
    {
        if (row["type"].IsText())
            row.Set("type", CodeOf(row["type"], WordsOf(names), "type", line));
    }

private:
    // The meaning of value depends on source: the number itself, the place of a variable or
    // parameter, or the id of an attribute.
    struct Operand
    {
        OperandSource source;
        int32_t value;
    };

    // Pairs of an attribute and an amount.
    static bool IsAttributeList(std::string_view slot)
    {
        return slot == "attrEffect" || slot == "castAttr" || slot == "targetAttr";
    }

    // The game would pass over an effect of another kind.
    void CheckEffects(const Json& json) const
    {
        // Three items led by a text are one effect; anything else is searched item by item, so
        // nested lists are covered. The codes are 0 because the result is dropped and just the
        // report matters.
        if (json.Count() == 3 && json[0].IsText())
            CodeOf(json[0], {{"attr", 0}, {"buff", 0}, {"direct", 0}}, "kind of effect",
                   places.LineOf(json, 0));
        else
            for (size_t i = 0; i < json.Count(); i++)
                CheckEffects(json.At(i));
    }

    void ReplaceWord(const Json& holder, size_t index, const Words& words, std::string_view what) const
    {
        if (holder.At(index).IsText())
            holder.SetAt(index, CodeOf(holder.At(index), words, what, places.LineOf(holder, index)));
    }

    void ReplaceParam(const Json& rule, int line) const
    {
        if (!rule.IsObject())
            return;
        // The rule's own line is used for reports, because a missing list is created here and has
        // no line in the text.
        const Json param = rule["param"].IsArray() ? rule["param"] : rule.Set("param", Json::Array());
        for (size_t i = 0; i < param.Count(); i++)
            if (param[i].IsText())
                param.SetAt(i, ParamOf(i, param[i], line));
        while (param.Count() < 3)
            param.Append(0);
    }

    // The place picks the vocabulary: side, change, rising text, and from the fourth on the
    // group's variables.
    int32_t ParamOf(size_t place, const Json& word, int line) const
    {
        switch (place)
        {
        case 0:
            return CodeOf(word, WordsOf(NamesOf(AttrTarget())), "side", line);
        case 1:
            return CodeOf(word, WordsOf(NamesOf(Qel::ChangeType())), "change", line);
        case 2:
            return CodeOf(word, RisingTexts(), "rising text", line);
        default:
            return CodeOf(word, variables, "variable of the group", line);
        }
    }

    void ReplaceConditions(const Json& list) const
    {
        for (size_t i = 0; i < list.Count(); i++)
        {
            const Json row = list[i];
            // A row already in numbers has four cells and passes unchanged; three cells mean it is
            // written in words.
            if (row.Count() != 3)
                continue;
            const int line = places.LineOf(list, i);
            const Operand tested = OperandOf(row[0], line), limit = OperandOf(row[2], line);
            const bool isVariable = tested.source == OperandSource::Variable;
            const bool withVariable = limit.source == OperandSource::Variable;
            // Relies on the order of OperandSource: what comes up to Second counts as a side. An
            // "attr." operand is a Constant, so it may serve as the limit.
            if ((!isVariable && tested.source > OperandSource::Second) ||
                (!withVariable && limit.source != OperandSource::Constant))
                file.Mistake(
                    Format("line {0}: a condition tests an attribute of a side or a variable, against "
                           "a number or a variable",
                           line));
            const int32_t comparison = CodeOf(row[1], Comparisons(), "comparison", line);
            // ["target.health", ">", 1] becomes the side, the id of health, the code of ">" and 1.
            // The limit's source has no cell of its own, so the comparison's code must tell
            // whether the limit is a variable. A side keeps its OperandSource number, so
            // AttrConditionTarget has to number the sides alike.
            list.SetAt(i, Json::Array({isVariable ? int32_t(Qel::AttrConditionTarget::Var)
                                                  : static_cast<int32_t>(tested.source),
                                       tested.value, withVariable ? WithVariable(comparison) : comparison,
                                       limit.value}));
        }
    }

    void ReplaceComputes(const Json& list) const
    {
        for (size_t i = 0; i < list.Count(); i++)
        {
            const Json row = list[i];
            if (row.Count() != 3)
                continue;
            const int line = places.LineOf(list, i);
            const Operand operand = OperandOf(row[2], line);
            // Three cells become four, since the operand splits in two: with amount as variable 0
            // and attack as id 5, ["amount", "=", "caster.attack"] gives 0, the code of "=", the
            // caster's source and 5.
            list.SetAt(i, Json::Array({CodeOf(row[0], variables, "variable of the group", line),
                                       CodeOf(row[1], Actions(), "computation", line),
                                       static_cast<int32_t>(operand.source), operand.value}));
        }
    }

    Operand OperandOf(const Json& cell, int line) const
    {
        using enum OperandSource;
        const std::string text = cell.ToText();
        const size_t dot = text.find('.');
        if (!cell.IsText())
            return {Constant, cell.ToInt()};
        if (dot == text.npos)
            return {Variable, CodeOf(cell, variables, "variable of the group", line)};
        // "attr" is a further word for Constant because the attribute's id is itself the number:
        // with id 12, "attr.identity" gives Constant and 12.
        const Words sources = WordsOf(NamesOf(First), {{"attr", static_cast<int32_t>(Constant)}});
        const auto source =
            static_cast<OperandSource>(CodeOf(text.substr(0, dot), sources, "source of a number", line));
        const std::string name = text.substr(dot + 1);
        if (source != Logic && source != Runtime)
            return {source, CodeOf(name, attributes, "attribute", line)};
        // "param.0" gives place 0. A name that is no number is looked up in an empty list, which
        // reports it and gives 0.
        const auto place = Text::ParseInt(name);
        return {source, place ? static_cast<int32_t>(*place) : CodeOf(name, {}, "number", line)};
    }

    // 0 for a word that is not among them, which is told.
    int32_t CodeOf(const Json& word, const Words& words, std::string_view what, int line) const
    {
        const std::string text = word.ToText();
        const auto found = std::ranges::find(words, text, &Word::text);
        if (found != words.end())
            return found->code;
        // These views point into words, which must live until the mistake is told.
        std::vector<std::string_view> valid;
        for (const Word& known : words)
            valid.push_back(known.text);
        file.MistakenName(text, Format("is no {0}", what), valid, line);
        return 0;
    }

    const SourceFile& file;
    const JsonPlaces& places;
    // From an attribute's key to its id.
    Words attributes;
    // From a name to its place, for the group that ReplaceGroup last began.
    Words variables;
};

}

void ReplaceRuleWords(const SourceFile& file, const JsonPlaces& places, const Json& rows)
{
    // One object serves all rows, so attr.json is read once for the file.
    RuleWords words(file, places);
    for (size_t i = 0; i < rows.Count(); i++)
    {
        const Json row = rows[i];
        if (!row.IsObject())
            continue;
        if (file.Name() == "attrGroup")
            words.ReplaceGroup(row, places.LineOf(rows, i));
        else if (file.Name() == "attr")
            words.ReplaceType(row, NamesOf(Qel::AttrInfoType()), places.LineOf(rows, i));
        else
            words.ReplaceAttributes(row);
    }
}
