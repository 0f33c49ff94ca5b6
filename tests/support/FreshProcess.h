#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <string>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

// Runs work in new processes, which may be killed. They are forked by a helper that was forked before the
// first test, since the threads of a process are missing in its children. Request is a plain record with what
// the work must know.
//
//     auto* const fresh = FreshProcess<Request>::Register();
template <class Request>
class FreshProcess : public testing::Environment
{
public:
    // Called once, for a global variable.
    static FreshProcess* Register()
    {
        auto* fresh = new FreshProcess;
        testing::AddGlobalTestEnvironment(fresh);
        return fresh;
    }

    // What the work answers, or "killed".
    std::string Run(std::string (*work)(const Request&), const Request& request) const
    {
        const Job job = {work, request};
        std::string answer(longestAnswer, '\0');
        if (send(ends[0], &job, sizeof job, 0) != sizeof job)
            return "no helper";
        answer.resize(size_t(std::max<ssize_t>(recv(ends[0], answer.data(), answer.size(), 0), 0)));
        return answer;
    }

    void SetUp() override
    {
        if (socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends) != 0)
            std::abort();
        helper = fork();
        if (helper == 0)
        {
            close(ends[0]);
            Serve();
            _exit(0);
        }
        close(ends[1]);
    }
    void TearDown() override
    {
        close(ends[0]);
        waitpid(helper, nullptr, 0);
    }

private:
    struct Job
    {
        std::string (*work)(const Request&);
        Request request;
    };

    // A longer text would not be sent at all, and the test would wait for ever.
    void Answer(const std::string& text) const
    {
        send(ends[1], text.data(), std::min(text.size(), longestAnswer), 0);
    }

    // Until the tests end, or crash.
    void Serve() const
    {
        for (Job job; recv(ends[1], &job, sizeof job, 0) == sizeof job;)
        {
            const pid_t process = fork();
            if (process == 0)
            {
                // So that one that hangs is told.
                alarm(300);
                // An exception would end it without any answer, and the test would wait for ever.
                try
                {
                    Answer(job.work(job.request));
                }
                catch (const std::exception& error)
                {
                    Answer(std::string("threw ") + error.what());
                }
                _exit(0);
            }
            int status = 0;
            waitpid(process, &status, 0);
            if (WIFSIGNALED(status))
                Answer(WTERMSIG(status) == SIGKILL ? "killed" : "crashed");
            // A sanitizer's report ends it this way.
            else if (WEXITSTATUS(status) != 0)
                Answer("failed with exit code " + std::to_string(WEXITSTATUS(status)));
        }
    }

    static constexpr size_t longestAnswer = 64 << 10;

    int ends[2] = {-1, -1};
    pid_t helper = 0;
};
