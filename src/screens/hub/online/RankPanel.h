#pragma once

#include "screens/hub/HubPanel.h"

// The rankings of players and legions, loaded page by page.
class RankPanel final : public HubPanel
{
public:
    using HubPanel::HubPanel;

    void OnInit() override;

private:
    void Open();
    void SwitchTab(const std::string& tab);
    void LoadMore(const std::string& tab);
};
