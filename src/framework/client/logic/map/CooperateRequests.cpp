/*
 * Turns the calls of CooperateConnect into event numbers with arguments in fixed slots and sends
 * them through the one CooperateState. RegisterAccount and Apply go by its Request and Ask, the
 * others by RequestNow in SendToMap. The fetches of records and parts pass through FetchFromMap
 * first, which repeats a failed request. The order of each argument list is what the server reads
 * by position, so it must not be changed on this side alone. Values that must arrive as bytes are
 * packed here, just before they are sent.
 */
#include "engine/base/Clock.h"
#include "engine/run/TimedCalls.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/map/CooperateState.h"
#include "framework/client/logic/map/Slots.h"
#include "framework/client/logic/streams/Packed.h"
#include "framework/client/network/Patience.h"

// The requests of the cooperation channel that only pass values through.
namespace Qel::Corvane::Logic {

namespace {

// The indexes become one nested slot, so an empty span still fills its place and the slots after
// it do not shift.
Value TaskIndexes(std::span<const int32_t> indexes)
{
    return ValueArray(indexes.begin(), indexes.end());
}

// Without a callback the sender learns nothing of the outcome, and that is how the one-way
// requests further down are sent.
void SendToMap(CooperateEvent::Code event, ValueArray arguments, Network::Namespace::Callback callback = {})
{
    CooperateState::Get().RequestNow(event, std::move(arguments), std::move(callback));
}

// Raises the global error event for a failed request.
bool IsMapAnswer(const Result<Value>& answer)
{
    if (!answer)
        ConnectManager::OnError().Raise(answer.ErrorText());
    return bool(answer);
}

// What a fetch brings is missing on the map until it comes, so one that fails is repeated.
void FetchFromMap(CooperateEvent::Code event, ValueArray arguments, CooperateConnect::RecordCallback callback,
                  int repeats = 3, Network::Patience patience = {})
{
    // Captures copies, since the answer may come after this call has returned and a repeat needs
    // the same event and arguments again.
    const auto answered = [=, callback = std::move(callback)](const Result<Value>& answer) mutable {
        // Whoever has left the map misses nothing there.
        if (!answer && event == CooperateEvent::ListData && CooperateState::Get().hasLeft)
            return;
        // With repeats at 3 a request is sent at most four times: the fourth failure finds repeats
        // at 0 and falls to the next branch, which raises the error. A lost connection ends the
        // repeats in the same way. The callback is not called in either case, so a caller must not
        // wait for it to learn of a failure.
        if (!answer && repeats > 0 && CooperateConnect::IsConnected())
            TimedCalls::After(patience.OnFailed(Clock::RealMilliseconds()),
                              [=] { FetchFromMap(event, arguments, callback, repeats - 1, patience); });
        else if (IsMapAnswer(answer) && callback)
            callback(Slots::ArrayOrNil(answer->At(0)));
    };
    SendToMap(event, arguments, answered);
}

}

// Sent without repeats. Unlike the fetches it calls back after a failure too, with nil, once the
// error event has been raised. An answer whose first slot is nil looks the same to the callback.
// The callback is not tested first, so it must be set.
void CooperateConnect::RegisterAccount(int32_t identity, RecordCallback callback)
{
    CooperateState::Get().Request(CooperateEvent::RegisterAccount, {identity},
                                  [callback = std::move(callback)](const Result<Value>& answer) {
                                      callback(IsMapAnswer(answer) ? Slots::ArrayOrNil(answer->At(0))
                                                                   : Value());
                                  });
}

void CooperateConnect::Apply(const std::string& mapNoId, int32_t identity,
                             std::function<void(int32_t accountId)> callback)
{
    // Ask hands over a plain Value and not a Result, so there is no failure to tell apart in this
    // callback.
    CooperateState::Get().Ask(CooperateEvent::ApplyAccount, {mapNoId, identity},
                              [callback = std::move(callback)](const Value& id) { callback(id.ToInt32()); });
}

void CooperateConnect::Get(const std::string& mapNoId, uint8_t type, Value id, RecordCallback callback)
{
    // Takes the default of three repeats.
    FetchFromMap(CooperateEvent::GetData, {mapNoId, type, std::move(id)}, std::move(callback));
}

// Makes the same request as Get and does not wait for the record either: it comes through the
// callback.
void CooperateConnect::GetSync(const std::string& mapNoId, uint8_t type, Value id, RecordCallback callback)
{
    Get(mapNoId, type, std::move(id), std::move(callback));
}

void CooperateConnect::List(const std::string& mapNoId, uint8_t type, Value ids, RecordCallback callback)
{
    // Fourteen repeats after the first send make fifteen tries. A list is also the one fetch that
    // gives up silently once hasLeft is set.
    constexpr int repeatsInAMinute = 14;
    FetchFromMap(CooperateEvent::ListData, {mapNoId, type, std::move(ids)}, std::move(callback),
                 repeatsInAMinute);
}

void CooperateConnect::ListSync(const std::string& mapNoId, uint8_t type, Value ids, RecordCallback callback)
{
    List(mapNoId, type, std::move(ids), std::move(callback));
}

// Sends five slots, while GetPartSync sends four with the same event, so the number of slots tells
// the two forms apart.
void CooperateConnect::GetPart(const std::string& mapNoId, uint8_t type, Value id, Value props, Value fields,
                               RecordCallback callback)
{
    FetchFromMap(CooperateEvent::PartData,
                 {mapNoId, type, std::move(id), std::move(props), std::move(fields)}, std::move(callback));
}

void CooperateConnect::GetPartSync(const std::string& mapNoId, uint8_t type, Value id, Value parts,
                                   RecordCallback callback)
{
    FetchFromMap(CooperateEvent::PartData, {mapNoId, type, std::move(id), std::move(parts)},
                 std::move(callback));
}

void CooperateConnect::QueryMap(const std::string& mapNoId, int32_t accountId, int32_t identity,
                                uint8_t event, Value params,
                                std::function<void(const Value& result)> callback)
{
    SendToMap(CooperateEvent::QueryMap, {mapNoId, accountId, identity, event, std::move(params)},
              [callback = std::move(callback)](const Result<Value>& answer) {
                  // After a failure the callback gets the error text in the place of the result,
                  // and the error event has been raised by then. A text may therefore be either of
                  // the two.
                  const Value result = IsMapAnswer(answer) ? answer->At(0) : Value(answer.ErrorText());
                  if (callback)
                      callback(result);
              });
}

void CooperateConnect::ApplyManager(int32_t number, std::function<void(bool)> callback)
{
    SendToMap(CooperateEvent::ApplyManager, {number},
              [callback = std::move(callback)](const Result<Value>& answer) {
                  // A failure is not raised as a global error here, it only gives false. An answer
                  // that did come but is no array gives false as well.
                  callback(answer && answer->IsArray());
              });
}

void CooperateConnect::IdleManager(
    std::function<void(const std::optional<std::string>& text, bool ok)> callback)
{
    // The flag does not say that there is a text. An answer with a first slot gives its text and
    // true, an empty answer gives none and false, a timeout none and true, and another failure
    // none and false.
    SendToMap(CooperateEvent::IdleManager, {}, [callback = std::move(callback)](const Result<Value>& answer) {
        if (answer && answer->Size() > 0)
            callback(answer->At(0).ToText(), true);
        else
            callback(std::nullopt, !answer && answer.ErrorText() == "timeout");
    });
}

void CooperateConnect::Operate(const std::string& mapNoId, const Value& from, const Value& target,
                               const Value& checkList, const Value& operateList, int64_t time,
                               const Value& operateEvent)
{
    // The map id and the time stay plain slots; the other five values travel as bytes of their
    // own.
    SendToMap(CooperateEvent::OperateData,
              {mapNoId, Packed::Write(from), Packed::Write(target), Packed::Write(checkList),
               Packed::Write(operateList), time, Packed::Write(operateEvent)});
}

void CooperateConnect::Register(Value ids)
{
    SendToMap(CooperateEvent::Register, {std::move(ids)});
}

void CooperateConnect::UnRegister(Value ids)
{
    SendToMap(CooperateEvent::UnRegister, {std::move(ids)});
}

void CooperateConnect::AddSchedule(const std::string& mapNoId, const Value& from, const Value& target,
                                   Value key, uint8_t schedule, int64_t time, const Value& content,
                                   Value param, int32_t delay)
{
    // Only from, target and content are packed; key and param go as the values that they are.
    SendToMap(CooperateEvent::AddSchedule,
              {mapNoId, Packed::Write(from), Packed::Write(target), std::move(key), schedule, time,
               Packed::Write(content), std::move(param), delay});
}

void CooperateConnect::TaskDisp(int32_t number, std::span<const int32_t> finish,
                                std::span<const int32_t> fail)
{
    // Finished indexes come before failed ones. Both are plain lists of numbers, so nothing would
    // notice if they were swapped.
    SendToMap(CooperateEvent::TaskDistttp, {number, TaskIndexes(finish), TaskIndexes(fail)});
}

void CooperateConnect::GetTasks(int32_t no, std::span<const int32_t> indexs)
{
    SendToMap(CooperateEvent::GetTasks, {no, TaskIndexes(indexs)});
}

void CooperateConnect::FinishTask(int32_t index, std::string_view callback, bool success)
{
    // The callback is data here and not a function: its characters travel as bytes, and nothing in
    // this method calls it.
    SendToMap(CooperateEvent::FinishTask, {index, Value::Bytes(callback), success});
}

void CooperateConnect::AddTask(const std::string& mapNoId, const Value& from, uint8_t task, int64_t time,
                               const Value& content, Value param, const std::string& uuid)
{
    // Time goes before content here, while TaskItem reads content from slot 3 and time from slot
    // 4. The two layouts are not interchangeable.
    SendToMap(CooperateEvent::AddTask,
              {mapNoId, Packed::Write(from), task, time, Packed::Write(content), std::move(param), uuid});
}

}
