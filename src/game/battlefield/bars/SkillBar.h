#pragma once

#include "framework/ui/motion/AnimationHelper.h"
#include "game/battlefield/bars/Bar.h"

namespace Qel {
class NodeHelper;
}

// The icon of a skill that is being cast. An empty key is ignored.
class SkillBar : public Bar, public Qel::AnimationHelper::Notice
{
public:
    using Component::OnStart;

    static const FieldTable& Fields();

    Ref<Qel::NodeHelper> icon;
    Ref<Qel::AnimationHelper> anim;

    // Until the animation ends.
    void Set(std::string_view key) { Play(key, true); }
    // Until Cancel.
    void Set(std::string_view key, float /*time*/, float /*allTime*/) { Play(key, false); }
    void Cancel() const;

    void OnStart(const std::string& /*key*/) override {}
    void OnEnd(const std::string& key) override;

private:
    void Play(std::string_view key, bool untilEnd);

    bool endsItself = false;
};
