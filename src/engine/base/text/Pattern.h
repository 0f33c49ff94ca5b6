#pragma once

#include <memory>
#include <string>
#include <string_view>

// A regular expression for short texts such as keys. A bad one matches nothing and is logged.
class Pattern
{
public:
    explicit Pattern(const std::string& expression);

    // Anywhere in the text, unless the expression is anchored with "^" or "$".
    bool Matches(std::string_view text) const;

private:
    struct Compiled;
    std::shared_ptr<const Compiled> compiled;
};
