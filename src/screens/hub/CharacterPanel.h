#pragma once

#include "screens/hub/HubPanel.h"

// The list of characters, the page of one of them, and the unit chooser. Characters exist offline only:
// online nothing answers, so these pages never open.
class CharacterPanel final : public HubPanel
{
public:
    using HubPanel::HubPanel;

    void OnInit() override;
    // Puts the selected character on the hub's stands.
    void ShowLeader();

    // Gets the id of the unit that was chosen, or an empty text.
    std::function<void(const std::string& id)> selectCb;

private:
    void BindList();
    void BindPage();
    void BindChooser();
    void CloseChooser(const std::string& id);

    void OpenPage(int32_t row);
    void ShowSize(std::string_view size);
    void CycleSize(int32_t step);
    void Buy();
    void Select();
    void Upgrade();

    Json Row() const { return State()["unitList"][unitIndex]; }
    void RefreshRows();
    void LoadLeader();

    int32_t unitIndex = 0;
};
