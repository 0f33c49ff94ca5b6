#pragma once

#include "screens/hub/HubPanel.h"

// The science tree and the detail of one science. Both come from the static table; only raising a science
// goes to the server.
class SciencePanel final : public HubPanel
{
public:
    using HubPanel::HubPanel;

    void OnInit() override;
    void OnUserRefresh() override;
    void OnUserUpdate() override { OnUserRefresh(); }
    void OpenScience(std::function<void()> cb = {});
    void OpenScienceDetail(const std::string& key);

private:
    void Promote();
};
