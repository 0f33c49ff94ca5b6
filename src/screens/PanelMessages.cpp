/*
 * Builds each table of ids at its first request and then shares it, so senders and receivers use
 * the same ids.
 */
#include "screens/PanelMessages.h"

const MainPageMessage& MainPageMessage::Ids()
{
    static const MainPageMessage ids;
    return ids;
}

const ChatComponentMessage& ChatComponentMessage::Ids()
{
    static const ChatComponentMessage ids;
    return ids;
}

const FriendComponentMessage& FriendComponentMessage::Ids()
{
    static const FriendComponentMessage ids;
    return ids;
}
