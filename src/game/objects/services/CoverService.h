#pragma once

#include "engine/base/maths/Vectors.h"
#include "framework/core/interfaces/GameServices.h"

#include <string>

class SceneObject;

namespace Qel {

// Places pieces of ground cover from the templates in "Covers".
class CoverService final : public SceneService<CoverService>
{
public:
    // The template's name begins with a capital. The angle is a yaw in degrees. None if there is no template.
    SceneObject* MakeCover(std::string name, Vec3f position, float angle, float size);
    void DestroyCover(SceneObject* obj);

    void OnInit() override {}
    void OnUpdate() override {}
    void OnDestroy() override {}
};

}
