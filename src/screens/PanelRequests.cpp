#include "screens/PanelRequests.h"

#include "framework/core/messages/SystemMessage.h"
#include "framework/ui/BasePage.h"
#include "game/records/requests/InfoConnect.h"

std::optional<PanelRequests::Reply<bool>> PanelRequests::Deed(const std::string& name, Action done)
{
    return Once<bool>(name, [this, done = std::move(done)](bool isDone) {
        if (isDone)
            done();
        else
            ShowError("refused");
    });
}

void PanelRequests::ShowError(const std::string& text) const
{
    page.Send(Qel::SystemMessage::Ids().CorvaneError, text);
}

void PanelRequests::Fail(const Action& failed) const
{
    if (!game::Corvane::InfoConnect::Instance().IsConnected())
        ShowError("no connect");
    if (failed)
        failed();
}
