#include "screens/PanelRequests.h"

#include "framework/client/logic/ConnectManager.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/ui/BasePage.h"

PanelRequests::PanelRequests(Qel::BasePage& page, const Lifetime& life) : page(page), life(life)
{
    errors = Qel::Corvane::Logic::ConnectManager::OnError().Add(
        [this](const std::string&) { isErrorReported = true; });
}

std::optional<PanelRequests::Reply<bool>> PanelRequests::Deed(const std::string& name, Action done)
{
    return Once<bool>(name, [this, done = std::move(done)](bool isDone) {
        if (isDone)
            done();
        else
            ShowError("refused");
    });
}

std::function<bool()> PanelRequests::UntilNextClick() const
{
    return life.Guard([this, count = page.ClickCount()] { return page.ClickCount() == count; });
}

void PanelRequests::ShowError(const std::string& text) const
{
    page.Send(Qel::SystemMessage::Ids().CorvaneError, text);
}

void PanelRequests::FailDeed(const std::string& name)
{
    busyUntil[name] = 0;
    // The server may have done it all the same.
    page.Send(Qel::SystemMessage::Ids().RefreshUserData);
}

void PanelRequests::Fail(const Action& failed)
{
    if (!std::exchange(isErrorReported, false))
        ShowError("no connect");
    if (failed)
        failed();
}
