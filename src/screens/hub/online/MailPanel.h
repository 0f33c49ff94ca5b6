#pragma once

#include "screens/hub/HubPanel.h"

// The mail box. A reply looks its mail up by the id, since rows may have moved in the meantime.
class MailPanel final : public HubPanel
{
public:
    using HubPanel::HubPanel;

    void OnInit() override;
    void OnUserRefresh() override { LoadNewest(); }

private:
    using Request = void (*)(const std::string& id, const project::core::Reply<bool>& reply);
    using Change = void (MailPanel::*)(int32_t row);

    Json List() const { return State()["emailList"]; }
    void Open();
    void LoadMore();
    // While the page is open: what has come, and what was claimed or deleted. All letters that are there are
    // asked for again, in place of a next page that may be under way.
    void LoadNewest();
    // Sends the request for the mail in that row. When it is granted, the mail counts as read and is changed.
    void Ask(int32_t row, const char* name, Request request, Change change);
    void Select(int32_t row);
    void ShowGift(int32_t row);
    void Remove(int32_t row);
};
