#include "screens/PanelRequests.h"

#include "framework/core/messages/SystemMessage.h"
#include "framework/ui/BasePage.h"

#include <limits>

std::optional<PanelRequests::Reply<bool>> PanelRequests::Deed(const std::string& name, Action done)
{
    return Once<bool>(name, [this, done = std::move(done)](bool isDone) {
        if (isDone)
            done();
        else
            ShowError("refused");
    });
}

bool PanelRequests::Begin(const std::string& name)
{
    constexpr double patience = 4;
    const double now = Clock::GameTime();
    Asked& last = asked[name];
    last.click = page.ClickCount();
    if (now < last.busyUntil)
    {
        if (now > last.since + patience)
            ShowError("serverSilent");
        return false;
    }
    last.since = now;
    last.busyUntil = std::numeric_limits<double>::infinity();
    return true;
}

bool PanelRequests::End(const std::string& name)
{
    return std::exchange(asked[name].busyUntil, 0) > 0 && IsAwaited(name);
}

bool PanelRequests::IsAwaited(const std::string& name) const
{
    const auto last = asked.find(name);
    return last != asked.end() && last->second.click == page.ClickCount();
}

void PanelRequests::ShowError(const std::string& text) const
{
    page.Send(Qel::SystemMessage::Ids().CorvaneError, text);
}

void PanelRequests::FailDeed(const std::string& name)
{
    asked[name].busyUntil = 0;
    // The server may have done it all the same.
    page.Send(Qel::SystemMessage::Ids().RefreshUserData);
}

void PanelRequests::Fail(const std::string& error, const Action& failed) const
{
    // Any other error has a text of its own, which the request layer shows.
    if (error.empty())
        ShowError("no use");
    else if (error == "no connect")
        ShowError(error);
    if (failed)
        failed();
}
