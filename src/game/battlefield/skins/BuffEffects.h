#pragma once

#include "engine/base/Ref.h"

#include <string_view>
#include <utility>
#include <vector>

class SceneObject;
namespace Qel {
class Buff;
class SwitchEffect;
}

// The effects that hang on a model, one for each buff.
class BuffEffects
{
public:
    // From the pool, as a child of the model. Returns null if the buff has its effect already, or there is
    // none of that name.
    SceneObject* Add(const Qel::Buff& buff, std::string_view name, SceneObject& model);
    void Remove(const Qel::Buff& buff);
    // After the model was hidden, which stops them.
    void Reopen() const;
    void Clear();

private:
    std::vector<std::pair<const Qel::Buff*, Ref<Qel::SwitchEffect>>> shown;
};
