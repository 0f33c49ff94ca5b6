/*
 * Each overridden callback raises the signal that belongs to it and hands on the success flag
 * where there is one. A class that overrides a callback again must call the version here, or its
 * signal stays silent.
 */
#pragma once

#include "engine/base/calls/Signal.h"
#include "framework/client/network/ClientListener.h"

namespace Qel::Corvane::Network {

// Passes on what a connection tells, to any number of handlers.
class NetworkListener : public virtual ClientListener
{
public:
    Signal<bool> OnConnectEvent;
    Signal<> OnReconnectingEvent;
    Signal<bool> OnReconnectEvent;
    Signal<> OnDisconnectEvent;

    void OnConnect(bool success) override { OnConnectEvent.Raise(success); }
    void OnReconnecting() override { OnReconnectingEvent.Raise(); }
    void OnReconnect(bool success) override { OnReconnectEvent.Raise(success); }
    void OnDisconnect() override { OnDisconnectEvent.Raise(); }
};

}
