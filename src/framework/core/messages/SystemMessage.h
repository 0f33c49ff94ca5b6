#pragma once

#include "framework/core/messages/SystemValue.h"

namespace Qel {

// What the program tells the current page. Behind each id stands what it carries.
struct SystemMessage
{
    static const SystemMessage& Ids();

    NewId Authorized;          // bool false
    NewId AppNeedUpgrade;      // none
    NewId RequestPermission;   // string
    NewId RefusePermission;    // string
    NewId InitApp;             // int: start-up progress count
    NewId InitAppKey;          // string: start-up step text
    NewId InitResource;        // float: download progress 0 to 1
    NewId ConnectSuccess;      // none
    NewId ConnectFail;         // none
    NewId NetworkOffline;      // float: the engine's game time in seconds
    NewId ServiceStatus;       // string: status text of the address service
    NewId Reconnecting;        // none
    NewId ReconnectSuccess;    // none
    NewId ReconnectFail;       // none
    NewId AutoLogin;           // string: the token about to be used
    NewId AppNeedLogin;        // none
    NewId LoginSuccess;        // JSON object: the player's profile
    NewId LogoutSuccess;       // none
    NewId ChangeNameSuccess;   // none
    NewId ChangeAvatarSuccess; // none
    NewId GetPreference;       // none, or object: the stored preference
    NewId SetRealStatus;       // bool: real-name information accepted
    NewId GetRealStatus;       // JSON object {"needReal", "isUnderAge", "isMoreTime", "duration"}
    NewId GetCount;            // JSON object {"target", "count"}
    NewId GenerateName;        // JSON object {"nickname"}
    NewId GetChannel;       // JSON object {"channel", "id", "needReal", "isChina"} of the channel information
    NewId LoginFail;        // none
    NewId CorvaneError;     // string: error text
    NewId CorvaneTimeout;   // string "timeout"
    NewId ShowAdSuccess;    // bool: the reward was earned
    NewId LoadingProject;   // float: progress of the base bundles
    NewId LoadingScene;     // int 0 at the start, then float progress
    NewId LoadedScene;      // none
    NewId SocialLogout;     // none
    NewId NamespaceConnect; // none
    NewId NamespaceConnectSuccess; // string: the namespace's name
    NewId AuthOtherLogin;          // none
    NewId AuthInvitedFriend;       // string: inviting user id
    NewId AuthConfirmedFriend;     // string: user id that accepted
    NewId AuthRefuseFriend;        // string: user id that refused
    NewId EventNotice;             // JSON object {"target", "values"}
    NewId SceneInvitedTeam;        // JSON object {"user_id", "token"}
    NewId SceneJoinRoom;           // JSON object {"number", "token"}
    NewId SceneJoinLobby;          // bool: joined
    NewId SceneLeaveLobby;         // bool: left
    NewId SceneUpdateLeaderboard;  // bool: accepted
    NewId SceneNumberLeaderboard;  // int: the number
    NewId RefreshUserData;         // none
    NewId RoomFail;                // none
    NewId RoomJoin;                // bool
    NewId RoomLeave;               // none
    NewId RoomJoinPlayer;          // JSON object
    NewId RoomLeavePlayer;         // JSON object
    NewId TeamConnectSuccess;      // string: token of the joined team
    NewId TeamConnectFail;         // none
    NewId TeamKickPlayer;          // JSON object: member profile
    NewId TeamJoinPlayer;          // JSON object: member profile
    NewId TeamLeavePlayer;         // JSON object: member profile
    NewId TeamJoinLobby;           // int: people in the lobby
    NewId TeamLeaveLobby;          // none
    NewId TeamReadyPlayer;         // JSON object: member profile
    NewId TeamChangeInfo;          // JSON object: team information
    NewId TeamChangeInfoPlayer;    // JSON object: member profile
    NewId TeamLeave;               // none
    NewId TeamCreate;              // string: the new team's token
    NewId TeamInvited;             // bool: invitation sent
    NewId GetDataSkill;            // none
    NewId GetDataBuff;             // none
    NewId GetDataObject;           // none
    NewId GetDataAttr;             // none
    NewId GetDataAttrGroup;        // none
    NewId Init;                    // none
    NewId Start;                   // none
    NewId End;                     // int
    NewId Ready;                   // none
    NewId StartTime;               // int
    NewId EndTime;                 // int
    NewId ShowTask;                // JSON array
    NewId UpdateTask;              // JSON object
    NewId ServiceMessage;          // object
    NewId NeedRefresh;             // none
    NewId Process;                 // int
    NewId Message;                 // none
    NewId Error;                   // string: text key of what went wrong
    NewId ReconnectChat;           // none
    NewId ConnectChat;             // none
    NewId ConnectChatSuccess;      // JSON object
    NewId UnReadNumberChat;        // JSON object
    NewId UpdateFriendChat;        // JSON array
    NewId ReceiveChat;             // JSON object
    NewId ListChat;                // none
};

}
