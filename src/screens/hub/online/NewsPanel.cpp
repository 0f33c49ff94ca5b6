/*
 * Opens and closes the frame of the chat and tells the chat about it by messages. When the server
 * is ready it asks for the counts of mail and friend requests, and the answers come back through
 * GetCount to OnCount, which hands them to the badges.
 */
#include "screens/hub/online/NewsPanel.h"

#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "screens/dialogs/GuideComponent.h"
#include "screens/dialogs/ModalComponent.h"
#include "screens/hub/MainPage.h"

void NewsPanel::OnInit()
{
    OnOnlineClick("showMessagePage", [this] { Show(true); });
    page.OnEvent("showMessagePage", Qel::UIEvent::Close, [this] { Show(false); });
    page.OnClick("toMessage", [this](const std::string& userId) { WriteTo(userId); });
    page.Receive(Qel::SystemMessage::Ids().GetCount, [this](const Json& count) { OnCount(count); });
}

void NewsPanel::OnServerReady()
{
    for (const char* target : {"message", "friend"})
        page.Trigger(Qel::SystemEvent::Ids().GetCount, target);
    // Somebody may have agreed while the line was away.
    page.Send(ChatComponentMessage::Ids().UpdateFriend);
}

void NewsPanel::Show(bool isShown)
{
    Set("messagePage", isShown);
    page.Send(isShown ? ChatComponentMessage::Ids().Open : ChatComponentMessage::Ids().Close);
}

void NewsPanel::WriteTo(const std::string& userId)
{
    // The hub and the modal are closed first, so that neither stays over the chat. Show is not
    // used here: ToFriend takes the place of the Open message.
    hub.Close();
    hub.Modal->Close();
    page.Send(ChatComponentMessage::Ids().ToFriend, userId);
    Set("messagePage", true);
}

void NewsPanel::OnCount(const Json& count)
{
    Qel::LogTools::Info("GetCount: {0}", count);
    // The count of mail goes to the guide, whose "email" badge the mail box then raises and
    // lowers. A count for another target is ignored.
    if (count["target"].TextView() == "friend")
        SetBadge("friend-apply", count["count"].ToInt());
    else if (count["target"].TextView() == "message")
        hub.Guide->InitBadge("email", count["count"].ToInt());
}
