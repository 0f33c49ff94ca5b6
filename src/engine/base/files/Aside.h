#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

// The folder of a file; "." when the path names none.
std::string FolderOf(const std::string& path);

// A place beside a file or folder for what shall replace it. What is not moved in time goes away.
class Aside
{
public:
    // A killed process leaves files with such names: they are no files of the folder.
    static constexpr std::string_view prefix = ".aside-";

    // Deletes those of processes that no longer run, from a folder and the folders near it.
    static void ClearLeftovers(const std::string& folder);

    explicit Aside(const std::string& target);
    ~Aside();
    Aside(Aside&& other) noexcept;

    const std::string& Path() const { return path; }
    Result<void> MoveIntoPlace();

private:
    std::string target;
    std::string path;
};
