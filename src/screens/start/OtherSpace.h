#pragma once

#include "engine/base/Result.h"
#include "game/objects/space/BaseGameSpace.h"

class Camera;

// The game space of auxiliary scenes, which show skills and figures without a map.
class OtherSpace final : public Qel::BaseGameSpace
{
public:
    struct ImageData
    {
        int64_t timestamp = 0; // Unix milliseconds
        std::string data;      // PNG
    };

    static const FieldTable& Fields();

    // Writes what `cam` sees to the file named by the data folder, `path`, the time and ".png".
    Result<void> SaveScreenshot();

    Ref<SceneObject> container;
    Ref<Camera> cam;
    int32_t width = 0;
    int32_t height = 0;
    std::string path;

private:
    void OnInit() override;
    Result<ImageData> TakeScreenshot();
};
