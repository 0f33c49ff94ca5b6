#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

// An empty folder of its own for each test, gone at its end.
class TestFolder
{
public:
    TestFolder()
    {
        std::string pattern = std::filesystem::temp_directory_path() / "hex-test-XXXXXX";
        path = mkdtemp(pattern.data());
    }
    ~TestFolder() { std::filesystem::remove_all(path); }
    TestFolder(const TestFolder&) = delete;
    TestFolder& operator=(const TestFolder&) = delete;

    std::string operator/(const std::string& name) const { return path + "/" + name; }
    const std::string& Path() const { return path; }

private:
    std::string path;
};
