#pragma once

#include <string>

// Something that is being loaded: who asked for it looks at it each frame, or waits for IsDone.
class Loading
{
public:
    // 0 to 1.
    float Progress() const { return progress; }
    bool IsDone() const { return done; }
    // Empty unless it failed.
    const std::string& ErrorText() const { return error; }

    void SetProgress(float value) { progress = value; }
    void Finish(std::string errorText = {})
    {
        error = std::move(errorText);
        progress = error.empty() ? 1 : progress;
        done = true;
    }

private:
    float progress = 0;
    bool done = false;
    std::string error;
};
