#pragma once

#include "screens/hub/HubPanel.h"

// The frame around the chat, and the counts of unread mail and of friend requests.
class NewsPanel final : public HubPanel
{
public:
    using HubPanel::HubPanel;

    void OnInit() override;
    void OnServerReady() override;

private:
    void Show(bool isShown);
    void WriteTo(const std::string& userId);
    void OnCount(const Json& count);
};
