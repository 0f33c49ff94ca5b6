#pragma once

#include "engine/base/json/Json.h"
#include "engine/tree/SceneObject.h"
#include "framework/core/messages/SystemValue.h"

#include <deque>

class FieldTable;

namespace Qel {
class BasePage;
}

struct BannerEvent
{
    static const BannerEvent& Ids();

    Qel::NewId Push; // JSON array: the data of each pop-up
};

// Shows pop-ups one after the other. Each has to end itself: "destroy" of its animation does so.
class Banner : public Component
{
public:
    static const FieldTable& Fields();

    void Init(Qel::BasePage& page);
    void OnUpdate() override;

    Ref<SceneObject> item;
    float time = 1;

private:
    std::deque<Json> list;
    double lastTime = 0;
};
