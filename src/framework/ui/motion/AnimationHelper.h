#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"
#include "engine/tree/entities/OwnedEntity.h"
#include "engine/view/audio/AudioClip.h"
#include "engine/view/motion/TweenEase.h"
#include "framework/core/settings/SoundType.h"

#include <string>

namespace Qel {

struct AnimationData;

// A tween: runs a number from one value to another, which subclasses turn into something visible. By default
// it runs as an entity record and pauses while its object is off. Pause, Stop and End only reach a run with
// "system" cleared; Cancel reaches both.
class AnimationHelper : public Component
{
public:
    // A component that implements this needs `using Component::OnStart`.
    class Notice
    {
    public:
        virtual ~Notice() = default;

        virtual void OnStart(const std::string& key) = 0;
        virtual void OnEnd(const std::string& key) = 0;
    };

    static const FieldTable& Fields();

    void Forward();
    void Backward();
    void Play(float from, float to);
    // Jumps to where the last run was going.
    void End();
    // Shows the start value.
    void Restore() { ShowValue(valueFrom); }
    void Pause();
    void Stop();
    // Ends the run where it is, without a notice.
    void Cancel();
    void Destroy() { entity.Reset(); }
    void SetNotice(Notice* n) { notice = n; }
    bool IsPlaying() const { return play; }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { Freeze(true); }
    void OnUpdate() override;
    void OnDestroy() override { Destroy(); }

    std::string key;
    float valueFrom = 0;
    float valueTo = 1;
    float time = 0;
    float delay = 0;
    TweenLoop loopType = TweenLoop::none;
    TweenEase easeType = TweenEase::linear;
    bool autoPlay = true;
    bool system = true;

protected:
    // Once, before the first value: at the first activation, or earlier if it is played before that.
    virtual void Init() {}
    virtual void OnRunStart();
    virtual void OnRunEnd();
    virtual void OnValue(float /*value*/) {}

    bool forward = false; // the direction of the last run

private:
    void Prepare();
    void ShowValue(float value);
    void PlayBySystem(float from, float to);
    void PlayByScript(float from, float to);
    AnimationData* Record() const;
    void Freeze(bool frozen);

    bool debug = false;
    bool ignoreTimescale = false;
    bool fastForward = false;
    bool fastBackward = false;
    bool destroy = false;
    Ref<AudioClip> clip;
    SoundType soundType = SoundType::None;

    Ref<Notice> notice;
    OwnedEntity entity;
    Handle runLife; // dies when the object goes back to the pool
    bool play = false;
    bool prepared = false;
};

}
