/*
 * Keeps the mail box under "emailList": the letters loaded so far, the row of the open one and the
 * state of the paging. Older letters are added at the end by LoadMore, while LoadNewest replaces
 * the whole list. Reading, claiming and deleting go through Ask, which waits for the server and
 * then runs Select, ShowGift or Remove on the row where the letter is by then.
 */
#include "screens/hub/online/MailPanel.h"

#include "engine/base/Clock.h"
#include "framework/core/messages/SystemMessage.h"
#include "game/records/common/PageRecords.h"
#include "game/records/requests/InfoConnect.h"
#include "screens/dialogs/GuideComponent.h"
#include "screens/dialogs/ModalComponent.h"
#include "screens/hub/MainPage.h"

namespace InfoConnect = game::Corvane::InfoConnect;
using project::core::Corvane::ListInfo;
using Qel::UIEvent;

namespace {

// The widget shows the moment that it gets in UTC, and a letter tells the player's own time.
void AskForLetters(int32_t before, int32_t size, const project::core::Reply<JsonArray>& reply)
{
    InfoConnect::ListUserMessage(before, size, reply.After<JsonArray>([](const JsonArray& letters) {
        for (size_t i = 0; i < letters.Count(); i++)
        {
            // The offset is taken for the moment of sending, not for now. With an offset of 3600,
            // a letter sent at 100000 gets 103600.
            const int32_t sent = letters[i]["createTime"].ToInt();
            letters[i].Set("createTime", sent + Clock::LocalOffset(sent));
        }
        return letters;
    }));
}

}

void MailPanel::OnInit()
{
    OnOnlineClick("showMailPage", [this] { Open(); });
    BindClose("showMailPage", "emailPage");
    // A letter already read opens at once. An unread one opens when the server has granted the
    // reading.
    page.OnClick("showMailPage", [this](int32_t row) {
        if (List()["data"][row]["status"].ToBool())
            Select(row);
        else
            Ask(row, "read", InfoConnect::ReadUserMessage, &MailPanel::Select);
    });
    page.OnEvent("showMailPage", UIEvent::Receive, [this](int32_t row) {
        Ask(row, "claim", InfoConnect::ReceiveUserMessage, &MailPanel::ShowGift);
    });
    page.OnEvent("showMailPage", UIEvent::Del, [this](int32_t row) {
        Ask(row, "delete", InfoConnect::DeleteUserMessage, &MailPanel::Remove);
    });
    page.OnEvent("showMailPage", UIEvent::PullUp, [this] { LoadMore(); });
    page.Receive(Qel::SystemMessage::Ids().EventNotice, [this](const Json& notice) {
        if (notice["target"].TextView() != "message")
            return;
        hub.Guide->AddBadge("email");
        LoadNewest();
    });
}

void MailPanel::Open()
{
    constexpr int32_t pageSize = 10;
    Set("emailPage", true);
    // The first letters may still be on their way since it was last open.
    if (!List()["loading"].ToBool() || List()["page"].ToInt() > 0)
        Set("emailList", ListInfo::Make(pageSize));
    LoadMore();
}

void MailPanel::LoadMore()
{
    LoadPage(List(), [this](const auto& reply) {
        // Pages are counted from the id of the last letter there, not from a row number, so
        // letters that arrive on top don't shift the next page.
        AskForLetters(ListInfo::Last(List())["id"].ToInt(), List()["size"].ToInt(), reply);
    });
}

void MailPanel::LoadNewest()
{
    // The first letters are still to come, and the newest are among them.
    if (!State()["emailPage"].ToBool() || List()["page"].ToInt() == 0)
        return;
    // One page more than is there, so that new letters push none out.
    const Json list = ListInfo::Load(List());
    // With 20 letters there and a page size of 10, 30 are asked for. If 25 come, the list has
    // reached its end; if all 30 come, there may be more.
    const int32_t size = list["total"].ToInt() + list["size"].ToInt();
    const auto ask = [size](const auto& reply) { AskForLetters(0, size, reply); };
    requests.Insist<JsonArray>("page", ask, [this, list, size](const JsonArray& letters) {
        // The open letter is noted by its id before the rows are replaced. Its index then follows
        // it to the new row, or turns negative if it is gone.
        const std::string open = list["data"][list["index"].ToInt()]["id"].ToText();
        list.Set("data", letters);
        list.Set("total", letters.Count());
        list.Set("index", FindRow(letters, open));
        list.Set("end", std::cmp_less(letters.Count(), size));
        list.Set("loading", false);
        page.RefreshUI();
    });
}

void MailPanel::Ask(int32_t row, const char* name, Request request, Change change)
{
    // A row number is good for the moment of the click alone, so the id is what the reply holds on
    // to. An empty id sends nothing.
    const std::string id = List()["data"][row]["id"].ToText();
    const auto isAwaited = requests.UntilNextClick(name + id);
    const auto apply = [this, id, isAwaited, change] {
        const int32_t now = FindRow(List()["data"], id);
        if (now < 0)
            return;
        const Json mail = List()["data"][now];
        // This must be looked at before the status is set below, or the badge would never go down.
        // Claiming or deleting an unread letter lowers it as well.
        if (!mail["status"].ToBool())
            hub.Guide->ReduceBadge("email");
        mail.Set("status", true);
        // Noted before the change runs, because the change may move the rows or select another
        // one.
        const std::string open = List()["data"][List()["index"].ToInt()]["id"].ToText();
        (this->*change)(now);
        // He may have turned to another letter since.
        if (!isAwaited())
            Select(FindRow(List()["data"], open));
    };
    if (const auto reply = id.empty() ? std::nullopt : requests.Deed(name + id, apply))
        request(id, *reply);
}

void MailPanel::Select(int32_t row)
{
    List().Set("index", row);
    page.RefreshUI();
}

void MailPanel::ShowGift(int32_t row)
{
    const Json mail = List()["data"][row];
    // Set before Select, which refreshes the page and so shows the gift as received.
    mail.Set("receive_status", true);
    Select(row);
    if (mail["receive"].IsArray())
        hub.Modal->ShowReceive(JsonArray(mail["receive"]));
}

void MailPanel::Remove(int32_t row)
{
    List()["data"].RemoveAt(size_t(row));
    List().Set("total", List()["data"].Count());
    const int32_t open = List()["index"].ToInt();
    // With row 3 open, removing row 1 makes it 2, and removing row 5 leaves it at 3. Removing the
    // open row itself gives -1, which means that none is open.
    Select(open == row ? -1 : open - (row < open));
    // A short list can't be pulled for more.
    if (List()["total"].ToInt() < List()["size"].ToInt())
        LoadMore();
}
