#pragma once

#include "framework/core/messages/SystemValue.h"

namespace Qel::MapData::Strategy {

// The messages between the map session and the current page. None carries anything.
struct CenterSystemMessage
{
    static const CenterSystemMessage& Ids()
    {
        static const CenterSystemMessage ids;
        return ids;
    }

    NewId LoadResource;   // from a page: load the design tables
    NewId NeedIdentity;   // to the page: answer with CenterManager::Register
    NewId AccountSuccess; // to the page: the player's account is known
};

}
