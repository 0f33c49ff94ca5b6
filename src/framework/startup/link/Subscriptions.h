/*
 * Gathers the connections of handlers on signals of differing types in one list, so that a single
 * owner holds them.
 */
#pragma once

#include "engine/base/calls/Signal.h"

#include <utility>
#include <vector>

namespace Qel {

// Handlers of several signals that end together.
class Subscriptions
{
public:
    template <class AnySignal, class Handler>
    void Add(AnySignal& signal, Handler handler)
    {
        connections.push_back(signal.Add(std::move(handler)));
    }

private:
    std::vector<Connection> connections;
};

}
