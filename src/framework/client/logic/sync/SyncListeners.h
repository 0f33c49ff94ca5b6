#pragma once

#include "framework/client/logic/streams/MessageInfo.h"
#include "framework/client/logic/streams/StreamReader.h"
#include "framework/client/logic/streams/StreamWriter.h"

// What the game's side of a networked object implements. The networked object holds each of them by Ref, so
// they must be Referable. Main thread.
namespace Qel::Corvane::Logic {

class InitSyncListener
{
public:
    virtual ~InitSyncListener() = default;

    // Comes first: the place to call Sync, SyncEntity and AttachObservable, and to keep
    // esse.shared_from_this().
    virtual void InitSync(NetworkEsse& esse) = 0;
    // The creator writes, the others read. The reader of the meta stream stands before the template index and
    // the relation, which the service has put first.
    virtual void InitMeta(StreamWriter& /*writer*/) {}
    virtual void OnInitMeta(StreamReader& /*reader*/) {}
    // The data slots. OnInitData runs again when the server brings them up to date.
    virtual void InitData(StreamWriter& /*writer*/) {}
    virtual void OnInitData(StreamReader& /*reader*/) {}
    // The object has its id.
    virtual void OnRegister(NetworkEsse& /*esse*/) {}
    // This client acts for the object from now on, or no longer.
    virtual void OnAgent() {}
    virtual void OnRelieved() {}
    virtual void OnDestroyed() {}
};

// A component that streams its state: Send on the agent's client at each tick, Receive on the others.
class GameObservable
{
public:
    virtual ~GameObservable() = default;

    virtual void Send(StreamWriter& writer, const MessageInfo& info) = 0;
    virtual void Receive(StreamReader& reader, const MessageInfo& info) = 0;
};

// Is offered each received call before the call table. True means that it has handled the call.
class MessageSyncListener
{
public:
    virtual ~MessageSyncListener() = default;

    virtual bool OnMessage(uint8_t code, StreamReader& reader) = 0;
};

}
