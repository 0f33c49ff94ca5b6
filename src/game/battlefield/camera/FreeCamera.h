#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"

class Camera;
class FogOfWarModel;
class FogOfWarTeamSwitch;

// The camera of the strategy map. One number, the zoom `process`, sets its height and pitch above a focus
// point on the ground, and every place is clamped so that the view stays on the map. It publishes what it
// sees in SystemInput. The game space calls Step once a frame.
class FreeCamera : public Component
{
public:
    enum class Status
    {
        None,
        FllowTarget,
        MovingPoint,
        MovingProcess
    };

    static const FieldTable& Fields();

    Ref<::Camera> Camera;
    int32_t minAngle = 50;
    int32_t maxAngle = 66;
    float process = 0.75f;
    float baseProcess = 3;
    float normal = 0.75f;
    float speed = 30;
    float time = 0.4f;
    float maxSize = 50;
    float minSize = 0;
    // Half of the map, whose middle is the world's origin.
    float maxWidth = 500;
    float maxHeight = 500;
    float overrun = 0;
    float headroom = 0;
    Ref<FogOfWarTeamSwitch> FogOfWar;
    Ref<::FogOfWarModel> FogOfWarModel;
    bool openView = false;

    // The pitch in degrees.
    float GetAngle(float p) const;
    float GetAngle() const { return GetAngle(process); }
    static float GetAngleOffset(float h, float a);
    // From the focus to the camera.
    Vec3f GetProcessOffset(float p) const;
    Vec3f GetProcessPosition(Vec3f q, float p) const { return q + GetProcessOffset(p); }
    // About half of the ground that is seen from that height.
    static float GetOffsetX(float h);
    static float GetOffsetZ(float h);
    // The zoom step of a gesture.
    float GetValue(float s) const;
    // The focus, before it is clamped.
    Vec3f GetPoint();
    Status GetStatus() const { return status; }

    // Sets the zoom; `check` keeps it between minSize and maxSize.
    void UpdateRotation(float p, bool check);
    // Returns where the camera was put.
    Vec3f UpdatePosition(Vec3f position);
    void SetRotation(float min, float max, float t);

    void SetPosition(Vec3f to);
    // A drag by so many pixels.
    void ChangeMove(float x, float y);
    void ChangeSize(float s);
    void SetProcess(float p);

    // Moves that take time. Unless `onlyMove` is set, they end at the zoom `normal`.
    void ToPosition(Vec3f to, float pro);
    void ToPosition(Vec3f to, bool onlyMove);
    void SetTarget(SceneObject& followed, bool onlyMove);
    // From far out it returns to the zoom of the last tween.
    void RefreshPosition(Vec3f to);
    void ToProcess(float p, bool onlyMove);

    void SetSize(float min, float max);
    void SetSize(float max);
    void ToSize(float min, float max);
    void ToSize(float max);
    void InitSize(int32_t x, int32_t y);
    void MoveStart() { Clear(); }
    void MoveEnd() {}
    void Clear();
    void Step();

    void OpenBlur();
    void CloseBlur();
    void OpenShow();
    void CloseShow();
    void OpenFog();
    void CloseFog();
    void UpdateCenter(Vec2f p);

    void OnCreate() override;

private:
    float SeenHalfWidth(float height) const;
    float ClampDepth(Vec3f position) const;
    void Place();
    void AimZoom(float p);
    void StartMove(Vec3f to, bool onlyMove);
    void StepMove();
    void StepZoom();
    void EndTween();

    float sideOffset = 0; // the camera's x at the start
    Ref<SceneObject> target;
    Vec3f point;
    Status status = Status::None;
    float targetProcess = -1; // negative for none
    float lastProcess = 0;
    Vec3f lastPosition;
    float elapsed = 0;
    float moveAllTime = 0;
    bool keepsZoom = false;
    bool show = false;
};
