#pragma once

#include "framework/core/messages/SystemValue.h"

// The messages that the dialogs send to other parts of a page, which a page need not have. Each owner knows
// its table as `Message`. Behind each id stands what it carries.

struct MainPageMessage
{
    static const MainPageMessage& Ids();

    Qel::NewId RefreshProp;  // none
    Qel::NewId RefreshEquip; // none
    Qel::NewId HideUI;       // none
    Qel::NewId ShowUI;       // none
};

struct ChatComponentMessage
{
    static const ChatComponentMessage& Ids();

    Qel::NewId Open;         // none
    Qel::NewId Close;        // none
    Qel::NewId Create;       // string
    Qel::NewId ToFriend;     // string: user id
    Qel::NewId OpenModal;    // none
    Qel::NewId JoinTeam;     // string: team token
    Qel::NewId JoinRoom;     // string: room key
    Qel::NewId JoinLegion;   // string: legion key
    Qel::NewId LeaveTeam;    // none
    Qel::NewId LeaveRoom;    // none
    Qel::NewId LeaveLegion;  // none
    Qel::NewId JoinIdentity; // string: identity key
    Qel::NewId UpdateFriend; // none
    Qel::NewId CloseModal;   // none
};

struct FriendComponentMessage
{
    static const FriendComponentMessage& Ids();

    Qel::NewId FriendList; // none
    Qel::NewId ApplyList;  // none
};
