/*
 * Takes in what the map server pushes and the changes of the channel's session, and passes them on
 * to the listeners held in the one CooperateState. OnPush chooses by event number; the handlers
 * for records and tasks check the slots first and then call their listener if there is one. Join
 * hands the fields set beforehand to ChessService, OnAuthSuccess tells the listeners that the map
 * can be used, and OnSessionEnd resets the session's flags. The mutex covers mapNoId alone, not
 * the listeners or the flags.
 */
#include "framework/client/logic/map/CooperateState.h"

#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/map/ChessService.h"
#include "framework/client/logic/map/Slots.h"
#include "framework/client/network/Lumbrel.h"
#include "framework/core/LogTools.h"

namespace Qel::Corvane::Logic {

namespace {

// Only a delete may come without its last slot.
Value NoticeRecord(const Value& parameters, size_t slot, bool isDelete)
{
    return isDelete && !parameters.Find(slot) ? Value() : Slots::ArrayOrNil(parameters.At(slot));
}

}

std::span<const EnumName> NamesOf(MapStatus)
{
    // Static, because the returned span only points at the array and would dangle if the array
    // were a local one.
    static constexpr EnumName names[] = {{0, "Empty"}, {1, "Stop"}, {2, "Wait"}, {3, "Success"}, {4, "Fail"}};
    return names;
}

// The fields are not in wire order. The slots are 0 map, 1 from, 2 task, 3 content, 4 time, 5
// params, 6 index and 7 save. Content that is neither nil nor bytes throws, and so do params that
// are neither nil nor an array.
TaskItem::TaskItem(const Value& data)
    : Content(Slots::BytesOrNil(data.At(3))), From(data.At(1)), Index(data.At(6).ToInt32()),
      MapNoId(data.At(0).ToText()), Params(Slots::ArrayOrNil(data.At(5))), Save(data.At(7).ToBool()),
      Task(data.At(2).ToByte()), Time(data.At(4).ToInt64())
{
}

CooperateState& CooperateState::Get()
{
    static CooperateState& state = *new CooperateState;
    return state;
}

// Returns a copy made under the lock, so the caller holds nothing that SetMapNoId could change
// from another thread.
std::optional<std::string> CooperateState::MapNoId() const
{
    std::lock_guard lock(mutex);
    return mapNoId;
}

void CooperateState::SetMapNoId(std::optional<std::string> id)
{
    std::lock_guard lock(mutex);
    mapNoId = std::move(id);
}

void CooperateState::OnPush(uint8_t event, const Value& parameters)
{
    // Slot 0 is read only when a manager listens; otherwise the push is dropped unread.
    const auto toManager = [&](auto handler) {
        if (manager)
            (manager->*handler)(parameters.At(0).ToText());
    };
    switch (event)
    {
    case CooperateEvent::OnReleaseManager:
        return toManager(&CooperateManagerNoticeListener::OnManagerRelease);
    case CooperateEvent::OnSwitchManager:
        return toManager(&CooperateManagerNoticeListener::OnSwitchManager);
    case CooperateEvent::OnAllocManager:
        return toManager(&CooperateManagerNoticeListener::OnAllocManager);
    // A known event with nothing to do. Without this case it would be logged as an error below.
    case CooperateEvent::OnNoticeNode:
        return;
    case CooperateEvent::OnAccount:
        return OnAccount(Slots::ArrayOrNil(parameters.At(0)));
    case CooperateEvent::OnAuth:
        return ChessService::RefreshToken(parameters.At(0).ToText());
    case CooperateEvent::OnNoticeCreate:
    case CooperateEvent::OnNoticeUpdate:
    case CooperateEvent::OnNoticeDelete:
        return OnNotice(event, parameters);
    case CooperateEvent::OnManagerCreate:
    case CooperateEvent::OnManagerUpdate:
    case CooperateEvent::OnManagerDelete:
        return OnManagerNotice(event, parameters);
    case CooperateEvent::OnTask:
        return OnTasks(parameters.At(0));
    default:
        LogTools::Error("Cooperate is error:{0}", event);
    }
}

void CooperateState::OnAccount(const Value& record)
{
    // A nil record is told as OnRegister, any other as OnAccount.
    if (account && record.IsNil())
        account->OnRegister();
    else if (account)
        account->OnAccount(record);
}

void CooperateState::OnNotice(uint8_t event, const Value& parameters)
{
    using Listener = CooperateNoticeListener;
    // The table must keep the order of the event numbers: OnNoticeDelete is 128, and 128 - 126
    // gives entry 2, OnDelete.
    static constexpr std::array handlers = {&Listener::OnCreate, &Listener::OnUpdate, &Listener::OnDelete};
    // Read before the listener is tested, so a record of the wrong kind throws even when nobody
    // listens.
    const Value record = NoticeRecord(parameters, 3, event == CooperateEvent::OnNoticeDelete);
    if (notice)
        (notice->*handlers[event - CooperateEvent::OnNoticeCreate])(
            parameters.At(0).ToInt32(), parameters.At(1).ToByte(), parameters.At(2), record);
}

void CooperateState::OnManagerNotice(uint8_t event, const Value& parameters)
{
    using Listener = CooperateManagerNoticeListener;
    static constexpr std::array handlers = {&Listener::OnManagerCreate, &Listener::OnManagerUpdate,
                                            &Listener::OnManagerDelete};
    // The record is in slot 5 here, not 3, as a manager's notice carries two more values before
    // it.
    const Value record = NoticeRecord(parameters, 5, event == CooperateEvent::OnManagerDelete);
    if (manager)
        (manager->*handlers[event - CooperateEvent::OnManagerCreate])(
            parameters.At(0).ToText(), parameters.At(1).ToByte(), parameters.At(2), parameters.At(3).ToByte(),
            parameters.At(4), record);
}

void CooperateState::OnTasks(const Value& list)
{
    // A nil item stays as an empty optional, so the positions still match those of the list that
    // came.
    auto items = Slots::Each(
        list, [](const Value& item) { return item.IsNil() ? std::nullopt : std::optional(TaskItem(item)); });
    if (tasks)
        tasks->OnTask(std::move(items));
}

void CooperateState::Join()
{
    // The fields render, block and chess must be set before Join, since they are handed over here.
    // Without a map id an empty text goes along.
    ChessService::Switch(render);
    ChessService::Join(MapNoId().value_or(""), block, chess);
}

// The listeners hear the value that reconnect had before this call, and it is true afterwards. A
// second success with no reset between them is therefore told as a repeated one.
void CooperateState::OnAuthSuccess()
{
    LogTools::Process("Cooperate Join: onAuthSuccess");
    // The next one follows a lost center link.
    const bool isAgain = std::exchange(reconnect, true);
    if (render)
        render->OnReady(isAgain);
    if (notice)
        notice->OnRender(isAgain);
}

// A refusal that is passed over comes again, since the service goes on trying with the token that it has.
void CooperateState::OnAuthRefresh(const std::string&)
{
    const int64_t now = ConnectManager::CenterClient().LocalTimestamp();
    if (!patience.IsOver(now))
        return;
    // Starts the next wait, in which further refusals are passed over. Without it each refusal
    // could ask for another token.
    patience.OnFailed(now);
    CooperateConnect::RefreshAuth();
}

// Nothing is reported when no session had begun and the account's channel is still connected. A
// session that had begun is reported as ended whatever that channel says, and its flag is cleared
// in both cases.
void CooperateState::OnSessionEnd()
{
    ChessService::Leave();
    // Makes the next OnAuthSuccess count as a first one.
    reconnect = false;
    // The account may come just before the word that its channel is connected. That must not take it away,
    // but a cut or a sign-out must.
    if (std::exchange(hasSession, false) || !AuthConnect::Listener().IsConnected())
        ReportConnect(false);
}

void CooperateState::OnReconnect(bool success)
{
    ReportConnect(success);
    // The override replaces the base class's own step, which would be lost without this call.
    Channel::OnReconnect(success);
}

}
