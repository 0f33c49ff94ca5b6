#pragma once

#include "engine/base/json/Json.h"

#include <csignal>
#include <fcntl.h>
#include <spawn.h>
#include <stdexcept>
#include <string>
#include <string_view>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>
#include <vector>

// One of the programs of tests/peers while this lives: started, its line of facts read, ended.
class Peer
{
public:
    explicit Peer(const std::string& program, std::vector<std::string> arguments = {})
    {
        int input[2];
        int output[2];
        if (pipe2(input, O_CLOEXEC) != 0 || pipe2(output, O_CLOEXEC) != 0)
            throw std::runtime_error("no pipe for " + program);
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, input[0], STDIN_FILENO);
        posix_spawn_file_actions_adddup2(&actions, output[1], STDOUT_FILENO);

        const std::string path = BUILD_FOLDER "/peers/" + program;
        arguments.insert(arguments.begin(), path);
        std::vector<char*> words;
        for (std::string& argument : arguments)
            words.push_back(argument.data());
        words.push_back(nullptr);
        const int failure = posix_spawn(&process, path.c_str(), &actions, nullptr, words.data(), environ);
        posix_spawn_file_actions_destroy(&actions);
        close(input[0]);
        close(output[1]);
        // The program ends when this closes, so it goes with a test that crashes.
        inputEnd = input[1];
        if (failure == 0)
            facts = Json::ParseOrMissing(ReadLine(output[0]));
        outputEnd = output[0];
        if (failure != 0 || !facts.IsObject())
        {
            End();
            throw std::runtime_error(path + " does not start");
        }
    }
    ~Peer() { End(); }
    Peer(const Peer&) = delete;
    Peer& operator=(const Peer&) = delete;

    // What the program told of itself: mostly its ports by name.
    const Json& Facts() const { return facts; }
    uint16_t Port(std::string_view name) const { return static_cast<uint16_t>(facts[name].ToInt()); }

    // For a program that answers each line of its input with one line.
    std::string Ask(const std::string& line) const
    {
        const std::string bytes = line + "\n";
        if (write(inputEnd, bytes.data(), bytes.size()) != ssize_t(bytes.size()))
            throw std::runtime_error("the program does not listen");
        return ReadLine(outputEnd);
    }
    // Closes its input and waits. Returns whether it ended well, which it does not after a sanitizer's
    // report.
    bool Finish()
    {
        int status = -1;
        close(std::exchange(inputEnd, -1));
        waitpid(std::exchange(process, 0), &status, 0);
        return status == 0;
    }

private:
    static std::string ReadLine(int file)
    {
        std::string line;
        for (char letter; read(file, &letter, 1) == 1 && letter != '\n';)
            line += letter;
        return line;
    }

    void End()
    {
        close(inputEnd);
        close(outputEnd);
        if (process <= 0)
            return;
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
    }

    pid_t process = 0;
    int inputEnd = -1;
    int outputEnd = -1;
    Json facts;
};
