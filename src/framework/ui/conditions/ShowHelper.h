#pragma once

#include "framework/ui/conditions/CompareHelper.h"

namespace Qel {

class AdaptiveSize;

// Something that is there while a condition holds: an object, or else its own one.
class ShowHelper : public CompareHelper
{
public:
    static const FieldTable& Fields();

    void Show() override;
    void Hide() override;

private:
    void Switch(bool shown);
    void PlayTweens(bool forward);

    Ref<::SceneObject> showItem;
    Ref<::SceneObject> hideItem;
    bool simple = true;
    bool again = false;
    std::vector<Ref<NodeHelper>> showList;
    std::vector<Ref<NodeHelper>> hideList;
    std::vector<Ref<NodeHelper>> list;
    Ref<AdaptiveSize> adaptiveSize;

    enum class Shown
    {
        Unknown,
        Yes,
        No
    };
    Shown last = Shown::Unknown;
};

}
