/*
 * Plays the animation of a skill's icon and takes the icon away again. Play notes in endsItself
 * whether OnEnd does that or the icon waits for Cancel.
 */
#include "game/battlefield/bars/SkillBar.h"

#include "framework/ui/NodeHelper.h"

const FieldTable& SkillBar::Fields()
{
    static const FieldTable table = FieldTable::Of<SkillBar>("SkillBar")
                                        .Add("icon", &SkillBar::icon, "Gets the skill's key")
                                        .Add("anim", &SkillBar::anim, "Scales the icon up");
    return table;
}

void SkillBar::Play(std::string_view key, bool untilEnd)
{
    if (key.empty())
        return;
    endsItself = untilEnd;
    icon->SetValue(key);
    anim->SetNotice(this);
    anim->Forward();
}

void SkillBar::Cancel() const
{
    // A running tween would bring the icon back.
    anim->Cancel();
    // The icon is hidden by its scale, which the next Play raises again.
    icon->Object().SetLocalScale({});
}

void SkillBar::OnEnd(const std::string& /*key*/)
{
    if (endsItself)
        Cancel();
}
