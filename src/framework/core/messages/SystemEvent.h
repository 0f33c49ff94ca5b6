#pragma once

#include "framework/core/messages/SystemValue.h"

namespace Qel {

// What a page asks of the program. Behind each id stands what it carries.
struct SystemEvent
{
    static const SystemEvent& Ids();

    NewId Authorized;        // none
    NewId GuestLogin;        // none
    NewId AuthLogin;         // int: social platform
    NewId Logout;            // none
    NewId Permission;        // string: permission name
    NewId ShareWechat;       // JSON object
    NewId JumpScene;         // string: scene name, or JSON object with "scene" and the scene's parameters
    NewId BackScene;         // none
    NewId ReplaceScene;      // none
    NewId ChangeName;        // string: new name
    NewId ChangeAvatar;      // string: new avatar
    NewId GetPreference;     // string: key, or none
    NewId UpdatePreference;  // JSON object of key and value pairs
    NewId GetRealStatus;     // none
    NewId SetRealInfo;       // JSON object {"id", "name"}
    NewId GetCount;          // string: target
    NewId GenerateName;      // string
    NewId SetRead;           // string: target
    NewId GetChannel;        // none
    NewId Stat;              // string
    NewId Feedback;          // string: message
    NewId ShowAd;            // string
    NewId PreAd;             // string
    NewId SubmitLeaderboard; // JSON object {"identity", "value"}
    NewId AddAchievement;    // string
    NewId UpdateLocation;    // none
    NewId InviteFriend;      // string: user id
    NewId ConfirmFriend;     // string: user id
    NewId CancelFriend;      // string: user id
    NewId SceneJoinLobby;    // JSON object: "lobby" and the options
    NewId SceneLeaveLobby;   // bool
    NewId SceneUpdateLeaderboard; // JSON object {"identity", "value"}
    NewId SceneNumberLeaderboard; // string
    NewId RoomStart;              // bool
    NewId RoomJoin;               // string: room token
    NewId RoomLeave;              // bool
    NewId TeamInvite;             // string: user id
    NewId TeamCreate;             // string
    NewId TeamKickPlayer;         // string: user id
    NewId TeamJoinPlayer;         // string: team token
    NewId TeamLeavePlayer;        // none
    NewId TeamJoinLobby;          // JSON object: "lobby" and the options
    NewId TeamLeaveLobby;         // none
    NewId TeamReadyPlayer;        // JSON object {"status", "location"}
    NewId TeamRefresh;            // none
    NewId DataSkill;              // object
    NewId DataBuff;               // object
    NewId DataObject;             // object
    NewId DataAttr;               // object
    NewId DataAttrGroup;          // object
    NewId TouchEnter;             // none
    NewId TouchLeave;             // none
    NewId ConnectChat;            // string
    NewId ConnectOpenChat;        // string
    NewId LeaveChat;              // string
    NewId OpenChat;               // string: chat channel
    NewId CloseChat;              // string: chat channel
    NewId SendChat;               // JSON object
    NewId ResetChat;              // none
    NewId GetUpdateFriendChat;    // none
    NewId GetListChat;            // none
};

}
