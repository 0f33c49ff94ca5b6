#pragma once

#include "engine/base/Ref.h"
#include "framework/client/logic/channels/Channel.h"
#include "game/records/requests/Reply.h"
#include "game/records/schema/RecordStores.h"
#include "game/records/schema/Schema.h"

#include <unordered_map>

namespace Qel {
class BasePage;
}

namespace project::core {

// One of the game's own namespaces of the server. It sends typed requests, decodes the first value of each
// answer and push, and writes the traffic to the data log. Main thread.
//
// An error, a time-out or an empty answer also raises ConnectManager::OnError, unless the reply takes the
// error. An answer that does not fit is only logged, and a request that is lost only fails. Neither an empty
// answer nor one that does not fit gives the failure a text.
class ConnectDefine : public Qel::Corvane::Logic::Channel
{
public:
    using ConnectAction = std::function<void(bool success)>;
    using Decoder = std::function<Json(const Value& first)>;
    using ListFormat = std::function<JsonArray(const JsonArray& list)>;

    ConnectDefine();

    // `connected` gets true at once when the namespace is connected already. Without `reconnected` it also
    // hears of each reconnection. A page gets the data log, and its end is the end of both callbacks.
    void Connect(Qel::BasePage* page, ConnectAction connected, ConnectAction reconnected = {});
    void Connect(std::optional<std::string> query, Qel::BasePage* page, ConnectAction connected,
                 ConnectAction reconnected = {});
    // Changes only which page gets the data log.
    void LogTo(Qel::BasePage* page);
    // Both forget the handlers of pushed events.
    void Disconnect();
    void Clear() { eventCb.clear(); }

    // Asks for no answer.
    void Emit(uint8_t key, ValueArray data);
    void RequestBool(uint8_t key, ValueArray data, const Reply<bool>& reply);
    // The answer has 16 bits.
    void RequestInt(uint8_t key, ValueArray data, const Reply<int32_t>& reply);
    void RequestVector(uint8_t key, ValueArray data, const Reply<Vec2i>& reply);
    void RequestObject(uint8_t key, ValueArray data, const Schema& fields, const Reply<Json>& reply);
    void RequestList(uint8_t key, ValueArray data, const Schema& fields, const Reply<JsonArray>& reply,
                     ListFormat format = {});
    // The answer holds keys of a static table. An unknown key gives an empty object, or null in a list.
    void RequestRow(uint8_t key, ValueArray data, std::string type, const Reply<Json>& reply);
    void RequestRows(uint8_t key, ValueArray data, std::string type, const Reply<JsonArray>& reply,
                     ListFormat format = {});
    // What all of the above are made of. The decoder throws DataError for an answer that does not fit.
    void RequestWith(uint8_t key, ValueArray data, Decoder decode, const Reply<Json>& reply);
    // A list that is kept on the disk. The answer's rows replace those with the same member `id`. Without
    // data, the time of the last fetch is sent.
    void Cache(uint8_t key, std::string id, std::optional<ValueArray> data, const Schema& fields,
               const Reply<JsonArray>& reply);

    // Answers made at once on this side, for a request that the server does not have yet. Without data they
    // are sample records.
    void MockBool(uint8_t key, const Reply<bool>& reply, bool mockData = true) const;
    void MockInt(uint8_t key, const Reply<int32_t>& reply, int32_t mockData = 0) const;
    void MockVector(uint8_t key, const Reply<Vec2i>& reply, Vec2i mockData = {}) const;
    void MockObject(uint8_t key, const Schema& fields, const Reply<Json>& reply,
                    const Value& mockData = {}) const;
    void MockRow(uint8_t key, std::string_view type, const Reply<Json>& reply,
                 std::string_view mockData) const;
    void MockList(uint8_t key, const Schema& fields, const Reply<JsonArray>& reply,
                  const Value& mockData = {}) const;

    // A key has one handler: the next one, of any form, replaces it.
    void OnRaw(uint8_t key, Push<Value> handler);
    void OnObject(uint8_t key, const Schema& fields, Push<Json> handler);
    void OnList(uint8_t key, const Schema& fields, Push<JsonArray> handler);
    void OnText(uint8_t key, Push<std::string> handler);
    void OnInt(uint8_t key, Push<int32_t> handler);
    void OnSignal(uint8_t key, std::function<void()> handler);

    // Logs a failed request and raises the global error event. An empty answer has no text.
    void ReportError(uint8_t key, const std::string& text) const;

    // True for an answer whose first value is missing or nil.
    static bool IsEmpty(const Value& answer);
    // The error of a request that was never sent, or was lost with its connection.
    static bool IsLost(const Result<Value>& answer);

    static Json GetRelationData(std::string_view dataType) { return RecordStores::GetRelationData(dataType); }
    static Json GetRelationData(std::string_view dataType, std::string_view dataKey);
    static void SetRelationData(std::string_view dataType, const Json& relation);
    static Json GetRefererData(std::string_view dataType) { return RecordStores::GetRefererData(dataType); }
    static Json GetRefererData(std::string_view dataType, std::string_view dataKey);
    static void SetRefererData(std::string_view dataType, const Json& table);

    // The rows of a table of the content. One that is missing or broken is logged and has no rows.
    static Value LoadData(std::string_view type);
    static JsonArray LoadData(std::string_view type, const Schema& fields);
    // Decodes the table and stores it. A table with a row that does not fit is logged and stored empty.
    static void LoadRefererData(const StaticTable& table);

private:
    void OnPush(uint8_t event, const Value& parameters) override;
    void OnAnswer(uint8_t key, const Result<Value>& answer, const Decoder& decode,
                  const Reply<Json>& reply) const;

    void LogError(uint8_t key, const std::string& text) const;
    void LogSend(uint8_t key, const ValueArray& data) const;
    Json LogReceive(uint8_t key, Json value) const;
    void LogData(std::string_view tag, std::string_view arrow, uint8_t key, const Json& value) const;
    // None once it is gone.
    Qel::BasePage* Page() const { return pageLife.IsAlive() ? page : nullptr; }

    Qel::BasePage* page = nullptr;
    Handle pageLife;
    std::unordered_map<uint8_t, Push<Value>> eventCb;
    ConnectAction OnReconnectAction;
    Connection reconnects;
};

}
