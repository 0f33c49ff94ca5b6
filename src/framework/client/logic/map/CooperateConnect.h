#pragma once

#include "framework/client/logic/map/CooperateListeners.h"

#include <functional>

namespace Qel::Corvane::Network {
class Namespace;
}

// The map server, on namespace 4. It also steers the map-block service: it hands over its token and joins it
// for the current map. Set-up belongs to the main thread; requests may be sent from any thread. Callbacks and
// listeners run on the main thread. A listener must stay alive until another one replaces it.
namespace Qel::Corvane::Logic::CooperateConnect {

// An array, or nil when there is none.
using RecordCallback = std::function<void(const Value& record)>;

void Init(Network::Namespace& ns);
void SetChess(ChessDataListener* listener);
// Null changes nothing, here and in Connect.
void BindUpdateNotice(CooperateNoticeListener* listener);
void BindTask(CooperateTaskListener* listener);

// With a manager listener this client offers itself as a map manager. The callback also hears false when the
// line is lost, and the result of each reconnect.
void Connect(CooperateAccountListener* cAListener, CooperateRenderListener* cRListener,
             CooperateManagerNoticeListener* cMListener, std::function<void(bool)> a);
void Disconnect();
bool IsConnected();

// Joins the map-block service for the current map. OnReady and OnRender follow once its token is accepted.
void Join();
void Leave();
void ChangeLevel(uint8_t level);
void RefreshAuth();

// The block size of the current map.
int32_t Size();
int32_t Gap();
// Empty before the first switch. Any thread.
std::string MapNoId();

// These three leave with the next pump, and are dropped with their callbacks while the channel is down.
// RegisterAccount answers nil after an error; Apply then does not answer.
void RegisterAccount(int32_t identity, RecordCallback callback);
void Apply(const std::string& mapNoId, int32_t identity, std::function<void(int32_t accountId)> callback);
// Main thread. Always answered: Empty stands for an error, which also goes to ConnectManager::OnError, and
// Fail for an answer that can't be read.
void SwitchMap(const std::string& mapNoId, bool tmp,
               std::function<void(MapStatus status, int32_t mapId, int32_t realId)> fn);

// Fetches. One that fails is repeated three times, a list for a minute. Then the error goes to
// ConnectManager::OnError, and the callback is not called. A list fails without a word once the map was left.
void Get(const std::string& mapNoId, uint8_t type, Value id, RecordCallback callback);
void GetSync(const std::string& mapNoId, uint8_t type, Value id, RecordCallback callback);
void List(const std::string& mapNoId, uint8_t type, Value ids, RecordCallback callback);
void ListSync(const std::string& mapNoId, uint8_t type, Value ids, RecordCallback callback);
// `props`, `fields` and `parts` are arrays of texts, or nil.
void GetPart(const std::string& mapNoId, uint8_t type, Value id, Value props, Value fields,
             RecordCallback callback);
void GetPartSync(const std::string& mapNoId, uint8_t type, Value id, Value parts, RecordCallback callback);

// A player's command. After an error the callback gets its text.
void QueryMap(const std::string& mapNoId, int32_t accountId, int32_t identity, uint8_t event, Value params,
              std::function<void(const Value& result)> callback);
void ApplyManager(int32_t number, std::function<void(bool)> callback);
// After a failure there is no text, and the flag says whether it was a time-out.
void IdleManager(std::function<void(const std::optional<std::string>& text, bool ok)> callback);

// Requests without an answer.
void Operate(const std::string& mapNoId, const Value& from, const Value& target, const Value& checkList,
             const Value& operateList, int64_t time, const Value& operateEvent);
void Register(Value ids);
void UnRegister(Value ids);
void AddSchedule(const std::string& mapNoId, const Value& from, const Value& target, Value key,
                 uint8_t schedule, int64_t time, const Value& content, Value param, int32_t delay);
void TaskDisp(int32_t number, std::span<const int32_t> finish, std::span<const int32_t> fail);
void GetTasks(int32_t no, std::span<const int32_t> indexs);
void FinishTask(int32_t index, std::string_view callback, bool success);
void AddTask(const std::string& mapNoId, const Value& from, uint8_t task, int64_t time, const Value& content,
             Value param, const std::string& uuid);

}
