#include "game/records/requests/ConnectDefine.h"

#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/core/LogTools.h"
#include "framework/core/stores/CacheTools.h"
#include "game/records/schema/Define.h"

#include <limits>

namespace project::core {

namespace {

Reply<Json> AsList(const Reply<JsonArray>& reply)
{
    return reply.After<Json>([](const Json& list) { return JsonArray(list); });
}

Json Formatted(const Json& list, const ConnectDefine::ListFormat& format)
{
    return format ? format(JsonArray(list)) : list;
}

Json ShortAnswer(const Value& first)
{
    const int32_t number = first.ToInt32();
    if (number < std::numeric_limits<int16_t>::min() || number > std::numeric_limits<int16_t>::max())
        throw DataError(Format("{0} is out of range for an int16", number));
    return number;
}

Json VectorAnswer(const Value& first)
{
    const Vec2i position = Qel::Corvane::Logic::SerializeInt::Byte2Vector(first.BytesView());
    return Json::Array({position.x, position.y});
}

Json LoadedTable(const std::string& type)
{
    Json table = RecordStores::GetRefererData(type);
    if (table.IsNone())
        throw DataError("the table " + type + " is not loaded");
    return table;
}

}

bool ConnectDefine::IsEmpty(const Value& answer)
{
    return answer.Size() == 0 || answer.At(0).IsNil();
}

bool ConnectDefine::IsLost(const Result<Value>& answer)
{
    return !answer && answer.ErrorText() == "no connect";
}

void ConnectDefine::Emit(uint8_t key, ValueArray data)
{
    LogSend(key, data);
    Request(key, std::move(data));
}

void ConnectDefine::RequestWith(uint8_t key, ValueArray data, Decoder decode, const Reply<Json>& reply)
{
    LogSend(key, data);
    Call(key, std::move(data), [this, key, decode = std::move(decode), reply](const Result<Value>& answer) {
        OnAnswer(key, answer, decode, reply);
    });
}

void ConnectDefine::OnAnswer(uint8_t key, const Result<Value>& answer, const Decoder& decode,
                             const Reply<Json>& reply) const
{
    if (!answer || IsEmpty(*answer))
    {
        const std::string error = answer ? "" : answer.ErrorText();
        if (!IsLost(answer))
            reply.TakesError() ? LogError(key, error) : ReportError(key, error);
        return reply.Fail(error);
    }
    Json decoded;
    if (!RunGuarded(Format("the answer to request {0}", key), [&] { decoded = decode(answer->At(0)); }))
        return reply.Fail();
    reply.Done(LogReceive(key, decoded));
}

void ConnectDefine::RequestBool(uint8_t key, ValueArray data, const Reply<bool>& reply)
{
    RequestWith(key, std::move(data), Field::Boolean, reply.After<Json>(std::mem_fn(&Json::ToBool)));
}

void ConnectDefine::RequestInt(uint8_t key, ValueArray data, const Reply<int32_t>& reply)
{
    RequestWith(key, std::move(data), ShortAnswer, reply.After<Json>(std::mem_fn(&Json::ToInt)));
}

void ConnectDefine::RequestVector(uint8_t key, ValueArray data, const Reply<Vec2i>& reply)
{
    const auto position = [](const Json& pair) { return Vec2i{pair[0].ToInt(), pair[1].ToInt()}; };
    RequestWith(key, std::move(data), VectorAnswer, reply.After<Json>(position));
}

void ConnectDefine::RequestObject(uint8_t key, ValueArray data, const Schema& fields,
                                  const Reply<Json>& reply)
{
    const auto decode = [&fields](const Value& first) { return Define::Parse(fields, first); };
    RequestWith(key, std::move(data), decode, reply);
}

void ConnectDefine::RequestList(uint8_t key, ValueArray data, const Schema& fields,
                                const Reply<JsonArray>& reply, ListFormat format)
{
    auto decode = [&fields, format = std::move(format)](const Value& first) {
        return Formatted(Define::ParseList(fields, first), format);
    };
    RequestWith(key, std::move(data), std::move(decode), AsList(reply));
}

void ConnectDefine::RequestRow(uint8_t key, ValueArray data, std::string type, const Reply<Json>& reply)
{
    auto decode = [type = std::move(type)](const Value& first) {
        const Json row = LoadedTable(type)[Field::String(first).ToText()];
        return row.IsObject() ? row : Json::Object();
    };
    RequestWith(key, std::move(data), std::move(decode), reply);
}

void ConnectDefine::RequestRows(uint8_t key, ValueArray data, std::string type, const Reply<JsonArray>& reply,
                                ListFormat format)
{
    auto decode = [type = std::move(type), format = std::move(format)](const Value& first) {
        const auto row = [&type](const Value& id) {
            return GetRefererData(type, Field::String(id).ToText());
        };
        return Formatted(Define::List(first, row), format);
    };
    RequestWith(key, std::move(data), std::move(decode), AsList(reply));
}

void ConnectDefine::Cache(uint8_t key, std::string id, std::optional<ValueArray> data, const Schema& fields,
                          const Reply<JsonArray>& reply)
{
    const auto fetch = [&](int32_t since, const Qel::CacheTools::JsonReply& merge) {
        RequestList(key, data.value_or(ValueArray{since}), fields, {merge, [reply] { reply.Fail(); }});
    };
    Qel::CacheTools::GetData(Format("api{0}", key), id, fetch, [this, key, reply](const Json& merged) {
        LogData("Cache", "->", key, merged);
        reply.Done(JsonArray(merged));
    });
}

void ConnectDefine::MockBool(uint8_t key, const Reply<bool>& reply, bool mockData) const
{
    LogData("Mock", "<-", key, mockData);
    reply.Done(mockData);
}

void ConnectDefine::MockInt(uint8_t key, const Reply<int32_t>& reply, int32_t mockData) const
{
    LogData("Mock", "<-", key, mockData);
    reply.Done(mockData);
}

void ConnectDefine::MockVector(uint8_t key, const Reply<Vec2i>& reply, Vec2i mockData) const
{
    LogData("Mock", "<-", key, Json::Array({mockData.x, mockData.y}));
    reply.Done(mockData);
}

void ConnectDefine::MockObject(uint8_t key, const Schema& fields, const Reply<Json>& reply,
                               const Value& mockData) const
{
    const Json record = mockData.IsNil() ? Define::Mock(fields) : Define::Parse(fields, mockData);
    LogData("Mock", "<-", key, record);
    reply.Done(record);
}

void ConnectDefine::MockRow(uint8_t key, std::string_view type, const Reply<Json>& reply,
                            std::string_view mockData) const
{
    const Json row = GetRefererData(type, mockData);
    LogData("Mock", "<-", key, row);
    reply.Done(row);
}

void ConnectDefine::MockList(uint8_t key, const Schema& fields, const Reply<JsonArray>& reply,
                             const Value& mockData) const
{
    constexpr size_t samples = 20;
    const JsonArray list(mockData.IsNil() ? Json::Array() : Define::ParseList(fields, mockData));
    while (mockData.IsNil() && list.Count() < samples)
        list.Append(Define::Mock(fields));
    LogData("Mock", "<-", key, list);
    reply.Done(list);
}

}
