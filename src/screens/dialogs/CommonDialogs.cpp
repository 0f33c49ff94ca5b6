/*
 * Puts the texts and show flags of the shared dialogs into the page state and brings the buttons
 * back to stored callbacks. Opening a dialog keeps its callback in a member; a button event lowers
 * the flag and then calls what was kept. Modal questions have one slot and a queue behind it:
 * ModalInTurn adds to the queue, AskNext moves the front question into the slot, and AnswerModal
 * empties the slot and plans the next AskNext. Closing the confirm dialog also calls TellSaving,
 * so notices about the saved game follow one another through the same dialog.
 */
#include "screens/dialogs/CommonComponent.h"

#include "engine/base/Clock.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/settings/TipTools.h"
#include "framework/shell/Game.h"

#include <algorithm>

// Toasts, dialogs and covers. A callback leaves its slot before it runs, since it may open the next dialog.
namespace project::core::Component {

using Qel::UIEvent;

namespace {

// What a question's buttons say. Others say "Confirm" and "Cancel".
struct Buttons
{
    std::string_view title;
    std::string_view yes;
    bool isDangerous = false; // "yes" is red
    std::string_view no = "cancel";
};

// A title that is not in the table keeps its own text and gets "confirm" and the default "cancel".
// So "组队邀请标题" gives "join" and "decline", while an unknown title gives "confirm" and "cancel". The
// fallback holds a view of the caller's text and must not outlive it.
Buttons ButtonsOf(std::string_view title)
{
    static constexpr Buttons known[] = {{"退出确认标题", "leave", true},
                                        {"离开确认标题", "quit", true},
                                        {"注销确认标题", "signOut", true},
                                        {"组队邀请标题", "join", false, "decline"},
                                        {"kickTitle", "kick", true},
                                        {"leaveTeamTitle", "leave", true},
                                        {"goAloneTitle", "startBattle"},
                                        {"gearSellTitle", "sell"},
                                        {"gearStrengthenTitle", "gearStrengthen"}};
    const auto* const found = std::ranges::find(known, title, &Buttons::title);
    return found == std::end(known) ? Buttons{title, "confirm"} : *found;
}

}

void CommonComponent::BindDialogs()
{
    page.OnEvent("showConfirm", UIEvent::Confirm, [this] {
        Set("confirmShow", false);
        if (const Action action = std::exchange(confirmAction, nullptr))
            action();
        // Comes after the action, so that a confirm dialog opened by the action keeps its place:
        // TellSaving returns while confirmShow is set.
        TellSaving();
    });
    page.OnEvent("showModal", UIEvent::Confirm, [this] { AnswerModal(true); });
    OnEvents("showModal", {UIEvent::Cancel, UIEvent::Close}, [this] { AnswerModal(false); });
    page.OnChange("showTips",
                  [this](const Json& tips) { Tips(tips["title"].ToText(), tips["desc"].ToText()); });
    page.OnEvent("showTips", UIEvent::Close, [this] { Set("tipsShow", false); });

    page.OnEvent("loading", UIEvent::End, [this] { Loading(false); });
    page.OnEvent("showLoading", UIEvent::End, [this] { CloseCover(); });
    page.Receive(Message::Ids().Ready, [this] { Ready(); });
    page.Receive(Qel::SystemMessage::Ids().Process, [this](int32_t value) {
        state.Set("process", value);
        page.RefreshUI();
    });
}

void CommonComponent::BindNumber()
{
    page.OnEvent("showNumber", UIEvent::Confirm, [this] {
        Set("numberShow", false);
        // Runs from a copy, so an action that opens the next number dialog may replace numberCb
        // while it is still running.
        if (const auto action = numberCb)
            action(state["number"].ToInt());
    });
    page.OnEvent("showNumber", UIEvent::Cancel, [this] { Set("numberShow", false); });
    page.OnEvent("changeNumber", UIEvent::Add, [this] { Set("number", state["number"].ToInt64() + 1); });
    page.OnEvent("changeNumber", UIEvent::Reduce, [this] { Set("number", state["number"].ToInt64() - 1); });
    page.OnChange("changeNumber", [this](int32_t number) { Set("number", number); });
}

void CommonComponent::ShowToast(std::string_view text, std::string_view type)
{
    // A server may give no reason.
    if (text.empty())
        return;
    // toastShow holds page.time instead of true, so the same text shown twice still gives a new
    // value once page.time has moved on.
    Set({{"toastText", text}, {"toastType", type}, {"toastShow", page.time}});
}

// Replaces an action that still waits, and that one is dropped without a call. An empty action is
// allowed: the button then just closes the dialog.
void CommonComponent::Confirm(std::string_view title, std::string_view desc, Action action)
{
    confirmAction = std::move(action);
    Set({{"confirmTitle", title}, {"confirmDesc", desc}, {"confirmShow", true}});
}

void CommonComponent::Modal(std::string_view title, std::string_view desc, Answer action)
{
    Modal(title, desc, nullptr, std::move(action));
    // A question without a price can always be answered with yes. The other overload takes modalOk
    // from consume, which is null here, so this must come after it.
    state.Set("modalOk", true);
}

// Takes the slot at once. A question already open is overwritten and its action dropped without an
// answer; ModalInTurn is the way that waits for another asker's question.
void CommonComponent::Modal(std::string_view title, std::string_view desc, const Json& consume, Answer action)
{
    modalAction = std::move(action);
    modalAsker.clear();
    const Buttons buttons = ButtonsOf(title);
    Set({{"modalTitle", title},
         {"modalDesc", desc},
         {"modalYes", buttons.yes},
         {"modalNo", buttons.no},
         {"modalDanger", buttons.isDangerous},
         {"modalConsume", consume},
         {"modalOk", consume["ok"].ToBool()},
         {"modalShow", true}});
}

// An asker has one question at a time. If "a" is on screen and asks again, its text and action are
// replaced in place; if "a" waits behind "b", its old entry is erased and the new one goes to the
// end. The replaced action is not called.
void CommonComponent::ModalInTurn(std::string_view asker, std::string_view title, std::string_view desc,
                                  Answer action)
{
    Question question{std::string(asker), std::string(title), std::string(desc), std::move(action)};
    if (state["modalShow"].ToBool() && modalAsker == asker)
        return Ask(question);
    std::erase_if(waitingQuestions, [&](const Question& other) { return other.asker == asker; });
    waitingQuestions.push_back(std::move(question));
    AskNext();
}

void CommonComponent::Ask(const Question& question)
{
    Modal(question.title, question.desc, question.action);
    // Modal clears modalAsker, so the name can go in only after it.
    modalAsker = question.asker;
}

void CommonComponent::AskNext()
{
    // The timer of AnswerModal may find that another question was opened during the pause. It then
    // does nothing, and the answer to that question plans the next turn.
    if (state["modalShow"].ToBool() || waitingQuestions.empty())
        return;
    const Question next = std::move(waitingQuestions.front());
    waitingQuestions.pop_front();
    Ask(next);
}

void CommonComponent::AnswerModal(bool yes)
{
    // The player sees the old question go before the next one comes.
    constexpr float pause = 0.5f;
    // Falls before the action runs, because the action may open another modal, whose flag must
    // stay up.
    Set("modalShow", false);
    if (const Answer action = std::exchange(modalAction, nullptr))
        action(yes);
    if (!waitingQuestions.empty())
        Qel::Game::single->WaitSeconds(pause, life.Guard([this] { AskNext(); }));
}

void CommonComponent::Tips(std::string_view title, std::string_view desc)
{
    Set({{"tipsTitle", title}, {"tipsDesc", desc}, {"tipsShow", true}});
}

void CommonComponent::Number(int32_t n, int32_t min, int32_t max, std::function<void(int32_t)> action)
{
    numberCb = std::move(action);
    Set({{"number", n}, {"minNumber", min}, {"maxNumber", max}, {"numberShow", true}});
}

void CommonComponent::Loading(float progress)
{
    // Zero, a negative number and NaN all fail the comparison and go through Loading(true) first.
    if (!(progress > 0))
        Loading(true);
    Set("loading", progress);
}

void CommonComponent::AddLoading(float progress)
{
    // From 0.25 a step of 0.5 gives 0.75. A sum that is still zero counts as a new start.
    Loading(state["loading"].ToFloat() + progress);
}

void CommonComponent::Ready()
{
    // A point in time, not a length: with the game clock at 10 this stores 12.
    Set("loadingEndTime", static_cast<float>(Clock::GameTime() + 2));
}

void CommonComponent::CloseCover()
{
    // The flag falls before LoadEnd goes out, so its listeners find the cover closed. A level that
    // was kept back is announced after them.
    Set("loadingEnd", false);
    page.Trigger(Event::Ids().LoadEnd);
    AnnounceKeptLevel();
}

void CommonComponent::NextTip()
{
    Set("tipInfo", Qel::TipTools::Next());
}

void CommonComponent::ReadyJump()
{
    NextTip();
    Set("readyJumpShow", true);
}

}
