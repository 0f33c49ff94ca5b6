#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

// What is wrong in the content, all of it in one run.
class Mistakes
{
public:
    void Add(const std::string& file, const std::string& text) { AddLine(file + ": " + text); }
    // A file is read once for each file that uses it; its mistakes are kept once.
    void AddLine(std::string line);
    // A name that is none of the valid ones: told with the nearest of them.
    void AddName(const std::string& file, std::string_view name, const std::string& text,
                 const std::vector<std::string_view>& valid);
    const std::vector<std::string>& Lines() const { return lines; }

private:
    std::vector<std::string> lines;
};
