#pragma once

#include "engine/base/files/Files.h"
#include "engine/run/MainThread.h"
#include "engine/run/Task.h"
#include "tests/support/Peer.h"
#include "tests/support/TestFolder.h"

#include <chrono>
#include <thread>

// The side services of the game, as tests/peers/http-peer plays them; one for all tests.
class Services
{
public:
    static Services& Get()
    {
        static Services services;
        return services;
    }

    std::string Host() const { return "localhost:" + std::to_string(peer.Port("http")); }
    std::string Address(const std::string& path) const { return "http://" + Host() + path; }

    // What the manager server hands out: the files "version" and "data.zip".
    const TestFolder data;
    static constexpr const char* token = "manager-secret";
    static constexpr const char* key = "key-secret-to-all";

private:
    const Peer peer{"http-peer",
                    {"--files", data.Path(), "--data", data.Path(), "--token", token, "--key", key, "--host",
                     "game.test=10.0.0.1:7000,10.0.0.2,10.0.0.3", "--host", "hole.test=,"}};
};

template <class T>
T Wait(const Task<T>& task)
{
    for (; !task.IsDone(); MainThread::RunPosted())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return task.Result();
}
