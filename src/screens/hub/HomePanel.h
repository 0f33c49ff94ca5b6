#pragma once

#include "screens/hub/HubPanel.h"

// The switches of the hub that are no more than a flag.
class HomePanel final : public HubPanel
{
public:
    using HubPanel::HubPanel;

    void OnInit() override;

private:
    void BindShow(const std::string& eventKey, const std::string& flag);
};
