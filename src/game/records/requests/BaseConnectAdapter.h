#pragma once

#include "framework/scripts/ScriptCalls.h"
#include "game/records/requests/BaseConnect.h"

namespace Qel::ScriptExt::Adapt {

// A script object as a BaseConnect. Like two other adaptors, it is not registered at the start.
class BaseConnectAdapter final : public game::Corvane::BaseConnect, public Adaptor
{
public:
    using Adaptor::Adaptor;

    void OnInit() { Forward("OnInit"); }
    void OnUpdate() { Forward("OnUpdate"); }
    void OnDestroy() { Forward("OnDestroy"); }
};

}
