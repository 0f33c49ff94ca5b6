/*
 * Decides by name whether a click may ask the server again, and turns failures into toasts. Deed
 * goes through Once, whose failure path runs from Fail to FailDeed, which frees the name.
 */
#include "screens/PanelRequests.h"

#include "framework/core/messages/SystemMessage.h"
#include "framework/ui/BasePage.h"

std::optional<PanelRequests::Reply<bool>> PanelRequests::Deed(const std::string& name, Action done)
{
    return Once<bool>(name, [this, done = std::move(done)](bool isDone) {
        if (isDone)
            done();
        else
            ShowError("refused");
    });
}

std::function<bool()> PanelRequests::UntilNextClick(const std::string& name)
{
    std::shared_ptr<View> view = views[name].lock();
    if (!view || view->click < 0)
        views[name] = view = std::make_shared<View>();
    // A later click moves this on in the shared View: asked at click 7 and clicked again at 9, the
    // view opens if the count is still 9 when the answer comes.
    view->click = page.ClickCount();
    const double now = Clock::GameTime();
    if (now < view->asksAgainAt)
        return {};
    view->asksAgainAt = now + patience;
    return life.Guard([this, view] { return std::exchange(view->click, -1) == page.ClickCount(); });
}

void PanelRequests::ShowError(const std::string& text) const
{
    page.Send(Qel::SystemMessage::Ids().CorvaneError, text);
}

void PanelRequests::FailDeed(const std::string& name)
{
    // Zero is in the past, so the next Once goes through without a pause.
    busyUntil[name] = 0;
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
