#pragma once

#include "framework/core/interfaces/GameServices.h"

#include <functional>
#include <string>

namespace Qel {

// Hands notices to one receiver. Main thread.
class NoticeService final : public SceneService<NoticeService>
{
public:
    using Receiver = std::function<void(const std::string& type, const std::string& category, int32_t value)>;

    // Takes the place of the earlier one.
    void Receive(Receiver cb) { receiver = std::move(cb); }
    void Notice(const std::string& type, const std::string& category, int32_t value) const;

    void OnInit() override {}
    void OnUpdate() override {}

private:
    Receiver receiver;
};

}
