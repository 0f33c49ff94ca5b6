#pragma once

#include "screens/hub/HubPanel.h"

// The tasks. Their list is kept up to date whether the page is open or not, since the hub shows the first.
class TaskPanel final : public HubPanel
{
public:
    using HubPanel::HubPanel;

    void OnInit() override;
    void OnServerReady() override { OpenTask(); }
    void OpenTask(std::function<void()> cb = {});

    // The tasks to show, finished ones first, and of each group only one.
    static JsonArray Arrange(const JsonArray& tasks);

private:
    void Receive(int32_t row);
    void GoTo(int32_t row);
    void ShowDetail(const Json& detail) const;
};
