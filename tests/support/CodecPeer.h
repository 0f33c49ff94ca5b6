/*
 * Puts a list of inputs to the codec-peer program in a single run and collects its verdicts.
 * Questions and answers pass through files in a TestFolder. A failed write or a non-zero exit
 * gives an empty list, so callers have to compare its size with that of their inputs.
 */
#pragma once

#include "engine/base/codecs/Base64.h"
#include "engine/base/files/Files.h"
#include "tests/support/TestFolder.h"

#include <cstdlib>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

// Asks tests/peers/codec-peer, the second implementation of the open formats.
namespace CodecPeer {

struct Answer
{
    bool accepted = false;
    std::string bytes; // or why the input was refused
};

inline std::vector<Answer> Ask(std::string_view operation, const std::vector<std::string>& inputs)
{
    const TestFolder folder;
    // Base64 keeps an input on one line, even if it holds blanks or line breaks.
    std::string questions;
    for (const std::string& input : inputs)
        questions.append(operation).append(" ").append(Base64::Encode(input)).append("\n");
    std::vector<Answer> answers;
    if (!Files::Write(folder / "questions", questions))
        return answers;
    const std::string command =
        BUILD_FOLDER "/peers/codec-peer < " + (folder / "questions") + " > " + (folder / "answers");
    if (std::system(command.c_str()) != 0)
        return answers;
    std::istringstream lines(*Files::Read(folder / "answers"));
    std::string word;
    for (std::string line; std::getline(lines, line);)
    {
        const size_t blank = line.find(' ');
        // For "ok aGk=" the blank is at 2, so the rest decodes to "hi"; another first word means
        // refused.
        answers.push_back(
            {line.starts_with("ok "), *Base64::Decode(std::string_view(line).substr(blank + 1))});
    }
    return answers;
}

}
