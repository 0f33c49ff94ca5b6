#pragma once

#include "engine/base/maths/Color.h"
#include "engine/base/maths/Vectors.h"
#include "framework/core/interfaces/GameObjects.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/motion/AnimationHelper.h"

class Camera;
class Image;

// A picture of the map from above that follows an object. Its tween runs from the small view at 0 to the full
// view at 1.
class MiniMap : public Qel::AnimationHelper
{
public:
    static const FieldTable& Fields();

    // The size of the map in world units.
    void Init(int32_t sizeX, int32_t sizeY);
    void SetFull(bool b);
    void SetTarget(Qel::EngineObject* followed) { target = followed; }
    void UpdateTarget(Vec3f p) { targetPosition = p + Vec3f{0, 1, 0}; }
    Vec3f CameraPosition() const;
    // The view stays inside a map whose size is known.
    void SetCameraPosition(Vec3f p);

    Vec3f FormatFullPosition(Vec3f p) const;
    Vec3f FormatOffsetPosition(Vec3f p) const { return fixedSize ? p - offsetPoint : p; }
    Vec2f FormatFullSize() const;
    float FormatFullScale(float s) const;

    void OnUpdate() override;

    Ref<SceneObject> MapBody;
    Ref<SceneObject> ItemBody;
    bool full = false;
    bool switching = false;
    Vec3f position;   // of the view's centre in the world
    Vec2f halfSize;   // of the picture
    float scale = 10; // world units across half of the picture

protected:
    void Init() override;
    void OnRunStart() override;
    void OnRunEnd() override { switching = false; }
    void OnValue(float value) override;

private:
    void MoveCamera(Vec3f p);

    Ref<Camera> camera;
    Ref<Image> image;
    Vec3f startPoint;
    Vec3f offsetPoint = {1, 0, 1};
    int32_t x = 10;
    int32_t y = 10;
    float ratio = 15;
    bool fixedSize = false;
    float minScale = 10;
    float maxScale = 30;
    float targetScale = 10;
    float fullScale = 10;
    Color targetColor;
    Color fullColor;
    Vec2f minSize;
    Vec2f maxSize;
    Vec2f targetSize;

    Vec2f fullSize;
    Vec3f targetPosition;
    Vec3f fullPosition;
    Vec2f offsetAnchored;
    Ref<Qel::EngineObject> target;
    Qel::NeededSettings needed;
};
