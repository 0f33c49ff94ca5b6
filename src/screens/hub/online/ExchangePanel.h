#pragma once

#include "screens/hub/HubPanel.h"

// The traders' offers. One that is taken leaves a null in the list, so that the others keep their places.
class ExchangePanel final : public HubPanel
{
public:
    using HubPanel::HubPanel;

    void OnInit() override;
    void OnUserRefresh() override;
    void OnUserUpdate() override;

private:
    void Open();
    void Load();
    void AskForOffers();
    void ShowOffers(const Json& all);
    void Trade(int32_t row);
    void OnTraded(const std::string& id);
};
