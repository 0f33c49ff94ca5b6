/*
 * Keeps named parameters and layer weights in maps and reads them back, with 0 or false for what
 * is missing. A trigger is stored as the frame it was fired in, so it runs out by comparison with
 * the clock and nobody has to clear it.
 */
#include "engine/view/motion/Animator.h"

#include "engine/base/Clock.h"

namespace {

// Looks without adding an entry, as operator[] would, so the getters can be const.
template <class Map, class Key>
typename Map::mapped_type Find(const Map& map, const Key& key)
{
    const auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}

}

const FieldTable& Animator::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Animator>("Animator")
            .Base<MotionPlayer>()
            .Add("rootMotion", &Animator::rootMotion, "The clips move the object itself, for whoever asks");
    return table;
}

float Animator::GetFloat(std::string_view name) const
{
    return Find(floats, name);
}

int32_t Animator::GetInt(std::string_view name) const
{
    return Find(ints, name);
}

bool Animator::GetBool(std::string_view name) const
{
    // Tests whether there is a frame, not its number, so a trigger fired in frame 0 counts too.
    return Find(bools, name) || TriggerFrame(name);
}

std::optional<int64_t> Animator::TriggerFrame(std::string_view name) const
{
    const auto fired = triggers.find(name);
    // Fired in frame 10, it reads as true in 10 and 11 and is gone in 12.
    if (fired == triggers.end() || fired->second + 1 < Clock::FrameNumber())
        return std::nullopt;
    return fired->second;
}

void Animator::SetFloat(std::string_view name, float value)
{
    floats[std::string(name)] = value;
}

void Animator::SetInt(std::string_view name, int32_t value)
{
    ints[std::string(name)] = value;
}

void Animator::SetBool(std::string_view name, bool value)
{
    bools[std::string(name)] = value;
}

void Animator::SetTrigger(std::string_view name)
{
    triggers[std::string(name)] = Clock::FrameNumber();
    // Does nothing where no clip has this name; the trigger is still set.
    CrossFade(name, 0.1f);
}

float Animator::LayerWeight(int layer) const
{
    return Find(weights, layer);
}

void Animator::SetLayerWeight(int layer, float weight)
{
    weights[layer] = weight;
}
