#pragma once

#include "screens/hub/HubPanel.h"

// The player's props and equipment. What can be done with the open one is up to the modal component.
class StorePanel final : public HubPanel
{
public:
    using HubPanel::HubPanel;

    void OnInit() override;
    void OnUserRefresh() override;

private:
    void Open();
    void Load();
    void LoadProps();
    void LoadEquips();
    void ShowRow(int32_t row) const;
    void Fill(const char* list, const JsonArray& rows, const char* detail, Qel::SystemValue show);
};
