/*
 * Steers two connections through the shared CooperateState: the cooperation channel, which answers
 * map switches, and ChessService, which follows the blocks of the map. SwitchMap records the new
 * map and asks for it; a successful answer stores the block size and tells the render listener
 * before the caller. Connect hands the state to ChessService as its plugin, and RefreshAuth passes
 * a fresh token on to it.
 */
#include "framework/client/logic/map/CooperateConnect.h"

#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/map/ChessService.h"
#include "framework/client/logic/map/CooperateState.h"
#include "framework/core/LogTools.h"

// Connecting, and switching from map to map.
namespace Qel::Corvane::Logic {

namespace {

template <class Listener>
void BindUnlessNull(Listener*& slot, Listener* listener)
{
    if (listener)
        slot = listener;
}

// The answer [3, 20, 2, 7, 9] is a Success with block (20, 2), so Size becomes 20, Gap becomes 2,
// and fn gets map 7 and real id 9. Other statuses carry no ids and leave the block alone.
void TakeSwitchAnswer(const Result<Value>& answer,
                      const std::function<void(MapStatus status, int32_t mapId, int32_t realId)>& fn)
{
    if (!answer)
        ConnectManager::OnError().Raise(answer.ErrorText());
    const auto status = answer ? MapStatus(answer->At(0).ToByte()) : MapStatus::Empty;
    if (status != MapStatus::Success)
        return fn(status, 0, 0);
    const Vec2i block = {answer->At(1).ToByte(), answer->At(2).ToByte()};
    const int32_t mapId = answer->At(3).ToInt32(), realId = answer->At(4).ToInt32();
    // A zero block makes even a successful answer a Fail, before the stored block or the render
    // listener is touched.
    if (block == Vec2i())
        return fn(MapStatus::Fail, 0, 0);
    CooperateState& state = CooperateState::Get();
    state.block = block;
    // Comes before fn, so that the caller finds the renderer already set to the new block size.
    if (state.render)
        state.render->BindBlock(block);
    fn(MapStatus::Success, mapId, realId);
}

}

void CooperateConnect::Init(Network::Namespace& ns)
{
    CooperateState::Get().Init(ns);
    ns.isVital = true;
}

void CooperateConnect::SetChess(ChessDataListener* listener)
{
    CooperateState::Get().chess = listener;
}

void CooperateConnect::BindUpdateNotice(CooperateNoticeListener* listener)
{
    BindUnlessNull(CooperateState::Get().notice, listener);
}

void CooperateConnect::BindTask(CooperateTaskListener* listener)
{
    BindUnlessNull(CooperateState::Get().tasks, listener);
}

void CooperateConnect::Connect(CooperateAccountListener* cAListener, CooperateRenderListener* cRListener,
                               CooperateManagerNoticeListener* cMListener, std::function<void(bool)> a)
{
    CooperateState& state = CooperateState::Get();
    BindUnlessNull(state.account, cAListener);
    BindUnlessNull(state.render, cRListener);
    BindUnlessNull(state.manager, cMListener);
    // Set before the channel connects, so ChessService has its plugin by the time a join can
    // follow.
    ChessService::Plugin(&state);
    state.Connect(cMListener ? "&server=1" : "", Channel::Again::No, std::move(a));
}

void CooperateConnect::Disconnect()
{
    CooperateState& state = CooperateState::Get();
    // Map and block are cleared before ChessService::Leave tells the status listener, which then
    // reads an empty MapNoId.
    state.SetMapNoId({});
    state.block = {};
    state.Ns().Disconnect();
    ChessService::Leave();
}

bool CooperateConnect::IsConnected()
{
    return CooperateState::Get().IsConnected();
}

void CooperateConnect::Join()
{
    CooperateState::Get().Join();
}

void CooperateConnect::Leave()
{
    // Only the block service is left; the channel stays connected. The next SwitchMap takes the
    // flag back.
    CooperateState::Get().hasLeft = true;
    ChessService::Leave();
}

void CooperateConnect::ChangeLevel(uint8_t level)
{
    ChessService::Level(level);
}

void CooperateConnect::RefreshAuth()
{
    CooperateState::Get().RequestNow(CooperateEvent::RefreshAuth, {}, [](const Result<Value>& answer) {
        // A missing or nil token counts as a failure too and raises an empty text, as there is no
        // error to quote.
        if (const Value* token = answer ? answer->Find(0) : nullptr; token && !token->IsNil())
            ChessService::RefreshToken(token->ToText());
        else
            ConnectManager::OnError().Raise(answer ? "" : answer.ErrorText());
    });
}

int32_t CooperateConnect::Size()
{
    return CooperateState::Get().block.x;
}

int32_t CooperateConnect::Gap()
{
    return CooperateState::Get().block.y;
}

std::string CooperateConnect::MapNoId()
{
    return CooperateState::Get().MapNoId().value_or("");
}

void CooperateConnect::SwitchMap(const std::string& mapNoId, bool tmp,
                                 std::function<void(MapStatus status, int32_t mapId, int32_t realId)> fn)
{
    CooperateState& state = CooperateState::Get();
    // Must be compared before SetMapNoId stores the new map, or every switch would look like a
    // reconnect.
    state.reconnect = state.MapNoId() == mapNoId;
    state.hasLeft = false;
    state.SetMapNoId(mapNoId);
    LogTools::Process("Cooperate switch:{0}", mapNoId);
    state.Call(CooperateEvent::SwitchMap, {mapNoId, tmp}, [fn = std::move(fn)](const Result<Value>& answer) {
        // An answer that fails while being read ends as Fail, so the caller is not left waiting.
        // fn is called without a test and must hold a function.
        if (!RunGuarded("map answer", TakeSwitchAnswer, answer, fn))
            fn(MapStatus::Fail, 0, 0);
    });
}

}
