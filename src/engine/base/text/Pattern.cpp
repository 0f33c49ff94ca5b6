/*
 * Wraps a regular expression so that its exceptions end here as log entries.
 */
#include "engine/base/text/Pattern.h"

#include "engine/base/Log.h"

#include <regex>

struct Pattern::Compiled
{
    std::regex expression;
};

// After a failure the pointer stays null, which Matches takes as no match.
Pattern::Pattern(const std::string& expression)
{
    try
    {
        compiled = std::make_shared<Compiled>(std::regex(expression));
    }
    catch (const std::regex_error& error)
    {
        Log::Error("The pattern \"{0}\" can't be read: {1}", expression, error.what());
    }
}

bool Pattern::Matches(std::string_view text) const
{
    // A search can throw too, when an expression needs too many steps or too much memory.
    try
    {
        return compiled && std::regex_search(text.begin(), text.end(), compiled->expression);
    }
    catch (const std::regex_error& error)
    {
        Log::Error("A pattern gave up on \"{0}\": {1}", text, error.what());
        return false;
    }
}
