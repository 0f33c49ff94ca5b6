#pragma once

#include "engine/view/audio/AudioClip.h"
#include "framework/core/messages/SystemValue.h"
#include "framework/ui/BasePage.h"
#include "framework/ui/NodeHelper.h"

struct RaffleEvent
{
    static const RaffleEvent& Ids();

    Qel::NewId Start; // JSON array: the candidates
    Qel::NewId End;   // JSON object: the reward
    Qel::NewId Error; // none
};

struct RaffleMessage
{
    static const RaffleMessage& Ids();

    Qel::NewId ShowReward; // JSON object: the reward
};

// The lottery wheel: it flicks through the candidates while the server draws, slows down, and lands on the
// reward. After it was switched off it lands at once.
class Raffle : public Component
{
public:
    static const FieldTable& Fields();

    void Init(Qel::BasePage& page);
    void OnEnable() override;
    void OnUpdate() override;

    float max = 0.08f;
    float min = 0.4f;
    float time = 1.5f;
    float waitTime = 0.5f;
    int32_t count = 6;
    Ref<Qel::NodeHelper> helper;
    Ref<AudioClip> times;
    Ref<AudioClip> endTimes;
    std::vector<Ref<Qel::NodeHelper>> btns;

private:
    void Step(double now);
    void Stop(const Json& shown);
    void EnableButtons(bool enabled);

    std::function<void(const Json&)> tellReward;
    Json list;
    Json item;
    std::optional<double> endTime; // from when it slows down
    double nextTime = 0;
    int32_t current = 0;
    int32_t index = 0;
    bool random = false;
};
