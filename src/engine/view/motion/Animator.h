#pragma once

#include "engine/view/motion/MotionPlayer.h"

#include <map>
#include <optional>

// A motion player with named parameters, which others set, read and send about. Its clips are its states.
class Animator : public MotionPlayer
{
public:
    static const FieldTable& Fields();

    bool rootMotion = false;

    // What was never set reads as 0 or false.
    float GetFloat(std::string_view name) const;
    int32_t GetInt(std::string_view name) const;
    bool GetBool(std::string_view name) const;
    void SetFloat(std::string_view name, float value);
    void SetInt(std::string_view name, int32_t value);
    void SetBool(std::string_view name, bool value);
    // Reads as true in this frame and the next, and plays the state of its name.
    void SetTrigger(std::string_view name);
    // The frame in which a trigger was fired, while it reads as true.
    std::optional<int64_t> TriggerFrame(std::string_view name) const;

    float LayerWeight(int layer) const;
    void SetLayerWeight(int layer, float weight);

private:
    template <class T>
    using Named = std::map<std::string, T, std::less<>>;

    Named<float> floats;
    Named<int32_t> ints;
    Named<bool> bools;
    Named<int64_t> triggers; // the frame they were fired in
    std::map<int, float> weights;
};
