#include "game/records/requests/ConnectDefine.h"

#include "framework/client/logic/ConnectManager.h"
#include "framework/core/LogTools.h"
#include "framework/core/texts/StringTools.h"
#include "framework/ui/BasePage.h"
#include "game/records/schema/Define.h"

// The connection, the pushed events and the log.
namespace project::core {

namespace {

ConnectDefine::ConnectAction WhilePageLives(const Qel::BasePage* page, ConnectDefine::ConnectAction action)
{
    if (!page || !action)
        return action;
    return [life = page->GetHandle(), action = std::move(action)](bool success) {
        if (life.IsAlive())
            action(success);
    };
}

// A nil record would reach the handler as null, which no page expects.
const Value& PushedRecord(const Value& parameters)
{
    if (ConnectDefine::IsEmpty(parameters))
        throw DataError("the push is empty");
    return parameters.At(0);
}

}

ConnectDefine::ConnectDefine()
{
    reconnects = OnReconnectEvent.Add([this](bool success) {
        // A copy, since it may connect again.
        if (const ConnectAction action = OnReconnectAction)
            action(success);
    });
}

void ConnectDefine::Connect(Qel::BasePage* owner, ConnectAction connected, ConnectAction reconnected)
{
    Connect(std::nullopt, owner, std::move(connected), std::move(reconnected));
}

void ConnectDefine::Connect(std::optional<std::string> query, Qel::BasePage* owner, ConnectAction connected,
                            ConnectAction reconnected)
{
    LogTo(owner);
    OnReconnectAction = WhilePageLives(owner, reconnected ? std::move(reconnected) : connected);
    Channel::Connect(std::move(query), Again::No, WhilePageLives(owner, std::move(connected)));
}

void ConnectDefine::LogTo(Qel::BasePage* newPage)
{
    page = newPage;
    pageLife = page ? page->GetHandle() : Handle();
}

void ConnectDefine::Disconnect()
{
    Clear();
    Ns().Disconnect();
}

void ConnectDefine::OnRaw(uint8_t key, Push<Value> handler)
{
    LogData("Event", "->", key, {});
    eventCb.insert_or_assign(key, std::move(handler));
}

void ConnectDefine::OnObject(uint8_t key, const Schema& fields, Push<Json> handler)
{
    OnRaw(key, [this, key, &fields, handler = std::move(handler)](const Value& parameters) {
        handler(LogReceive(key, Define::Parse(fields, PushedRecord(parameters))));
    });
}

void ConnectDefine::OnList(uint8_t key, const Schema& fields, Push<JsonArray> handler)
{
    OnRaw(key, [this, key, &fields, handler = std::move(handler)](const Value& parameters) {
        handler(JsonArray(LogReceive(key, Define::ParseList(fields, PushedRecord(parameters)))));
    });
}

void ConnectDefine::OnText(uint8_t key, Push<std::string> handler)
{
    OnRaw(key,
          [handler = std::move(handler)](const Value& parameters) { handler(parameters.At(0).ToText()); });
}

void ConnectDefine::OnInt(uint8_t key, Push<int32_t> handler)
{
    OnRaw(key,
          [handler = std::move(handler)](const Value& parameters) { handler(parameters.At(0).ToInt32()); });
}

void ConnectDefine::OnSignal(uint8_t key, std::function<void()> handler)
{
    OnRaw(key, [handler = std::move(handler)](const Value&) { handler(); });
}

void ConnectDefine::OnPush(uint8_t event, const Value& parameters)
{
    // A copy, since the handler may replace itself or change the scene.
    if (const auto found = eventCb.find(event); found != eventCb.end())
        RunGuarded("pushed event", Push<Value>(found->second), parameters);
}

void ConnectDefine::ReportError(uint8_t key, const std::string& text) const
{
    LogError(key, text);
    Qel::Corvane::Logic::ConnectManager::OnError().Raise(text);
}

void ConnectDefine::LogError(uint8_t key, const std::string& text) const
{
    if (const Qel::BasePage* current = Page())
        RunGuarded("data log",
                   [&] { current->Log("DATA", Format("Error<-{0}", key), text.empty() ? "Empty" : text); });
    Qel::LogTools::Error("Receive: {0} {1}", key, text);
}

void ConnectDefine::LogSend(uint8_t key, const ValueArray& data) const
{
    LogData("Send", "->", key, Qel::StringTools::ToArray(data));
}

Json ConnectDefine::LogReceive(uint8_t key, Json value) const
{
    LogData("Receive", "<-", key, value);
    return value;
}

void ConnectDefine::LogData(std::string_view tag, std::string_view arrow, uint8_t key,
                            const Json& value) const
{
    const Qel::BasePage* current = Page();
    if (!current && !Qel::LogTools::IsOn(Qel::LogTools::Level::Data))
        return;
    try
    {
        const std::string text = value.IsNone() ? "" : value.MaskedText();
        if (current)
            current->Log("DATA", Format("{0}{1}{2}", tag, arrow, key), text);
        Qel::LogTools::Data(tag, key, text);
    }
    catch (const std::exception&)
    {
        Qel::LogTools::Error("{0} Error: {1}", tag, key);
    }
}

}
