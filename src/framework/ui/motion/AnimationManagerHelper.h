#pragma once

#include "framework/ui/motion/AnimationHelper.h"

#include <vector>

namespace Qel {

// Plays tweens, and other groups of them, together.
class AnimationManagerHelper : public Component
{
public:
    // A part of the group that is played by its key.
    struct AnimationManagerItem
    {
        static const FieldTable& Fields();

        std::string key;
        std::vector<Ref<AnimationHelper>> list;
        std::vector<Ref<AnimationManagerHelper>> managerList;
    };

    static const FieldTable& Fields();

    void Play() { Forward(); }
    void Play(std::string_view key);
    void Forward();
    void Backward();
    void Pause();
    void Stop();
    // Leaves the values where they are.
    void End() { Stop(); }
    void SetNotice(AnimationHelper::Notice* notice);

private:
    std::vector<Ref<AnimationHelper>> list;
    std::vector<Ref<AnimationManagerHelper>> managerList;
    std::vector<AnimationManagerItem> map;
};

}
