#pragma once

#include <atomic>
#include <memory>
#include <string>

// Something that is being loaded: who asked for it looks at it each frame, or waits for IsDone.
class Loading
{
public:
    // 0 to 1.
    float Progress() const { return *progress; }
    bool IsDone() const { return done; }
    // Empty unless it failed.
    const std::string& ErrorText() const { return error; }

    // For who fills it meanwhile, on any thread.
    const std::shared_ptr<std::atomic<float>>& ShareProgress() const { return progress; }
    void Finish(std::string errorText = {})
    {
        error = std::move(errorText);
        if (error.empty())
            *progress = 1;
        done = true;
    }

private:
    std::shared_ptr<std::atomic<float>> progress = std::make_shared<std::atomic<float>>(0);
    bool done = false;
    std::string error;
};
