/*
 * Asks a web service for server addresses, service status and map data. Ask encrypts the question
 * with DES, puts it as Base64 into the URL and fetches the reply; ReadText decodes and decrypts a
 * text, while ReadMap unpacks gzip and reads MessagePack. Errors travel as Result values up to
 * LookUp or the public functions, where they are logged and turned into an empty answer. Addresses
 * found are stored in ServerAddresses, from which KeptAddress answers at once.
 */
#include "framework/shell/services/AddressService.h"

#include "engine/base/codecs/Base64.h"
#include "engine/base/codecs/Gzip.h"
#include "engine/base/maths/Random.h"
#include "engine/base/text/Text.h"
#include "engine/base/values/MessagePack.h"
#include "engine/net/http/Http.h"
#include "engine/run/MainThread.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/shell/Game.h"
#include "framework/shell/services/CryptoTools.h"
#include "framework/shell/services/ServerAddresses.h"

#include <algorithm>

namespace Qel::AddressService {

namespace {

// Limits a map twice, as received and again when unpacked: 64 << 20 is 67108864 bytes.
constexpr int64_t largestMap = 64 << 20;
constexpr int64_t longestText = 64 << 10;

enum class Reply
{
    Text,
    Map
};

OfflineDataSettings Settings()
{
    return Game::OfflineDataSettings.value_or(OfflineDataSettings());
}

// Each byte that is none becomes a "?".
std::string Ascii(std::string text)
{
    std::ranges::replace_if(text, [](char c) { return c < 0; }, '?');
    return text;
}

// Each character that is none becomes a "?": the bytes that continue one go.
std::string AsciiOf(std::string utf8)
{
    // For a letter with the bytes C3 A9, A9 & C0 is 80 and goes, and C3 becomes the one "?". After
    // Ascii there would be no such bytes left to find.
    std::erase_if(utf8, [](char c) { return (c & 0xc0) == 0x80; });
    return Ascii(std::move(utf8));
}

// The bytes of the reply.
Task<Result<std::string>> Ask(std::string what, std::string path, std::string question, std::string note,
                              Reply kind)
{
    const OfflineDataSettings settings = Settings();
    if (settings.Url.empty())
        co_return Error{"there is no address service"};
    const auto coded = CryptoTools::EncryptDES(AsciiOf(std::move(question)), settings.Key);
    if (!coded)
        co_return Error{coded.ErrorText()};
    const std::string url = settings.Url + path + Base64::EncodeUrl(*coded);
    // The question is encrypted in the URL, so the note makes the log readable.
    Log::NotAnError("{0}:{1}({2})", what, url, note);
    // A map is always packed, and unpacked here, however the service calls it.
    const auto reply = co_await Http::Send({.url = url,
                                            .headers = {{"User-Agent", "six-borders"}},
                                            .mostBytes = kind == Reply::Map ? largestMap : longestText,
                                            .unpacks = kind == Reply::Text});
    if (!reply->error.empty())
        co_return Error{reply->error};
    co_return reply->bytes;
}

Result<std::string> ReadText(const Result<std::string>& reply)
{
    // An empty reply is no failure: the callers take it as no answer and log nothing.
    if (!reply || reply->empty())
        return reply;
    const auto bytes = Base64::Decode(Text::Trim(*reply));
    const auto plain = bytes ? CryptoTools::DecryptDES(*bytes, Settings().Key) : bytes;
    return plain ? Ascii(*plain) : plain;
}

// One of the addresses with commas between: `rather` as long as it is among them, `left` only where it is
// alone.
Result<Uri> Draw(const std::string& list, const std::optional<Uri>& rather, const std::optional<Uri>& left)
{
    auto all = Text::Split(list, ',');
    const auto is = [](const std::optional<Uri>& uri) {
        // The list holds bare addresses, while the text of a Uri has the scheme in front.
        return [&uri](const std::string& address) { return uri && uri->text == "http://" + address; };
    };
    if (std::ranges::any_of(all, is(rather)))
        return *rather;
    // With "a" to leave, "a,b,a" shrinks to "b", but "a,a" stays whole, so this step does not
    // empty the list.
    if (!std::ranges::all_of(all, is(left)))
        std::erase_if(all, is(left));
    return Uri::Parse("http://" + all[Random::Range(0, int32_t(all.size()))]);
}

Result<Value> ReadMap(const Result<std::string>& reply)
{
    const auto plain = reply ? GzipReader::Unpack(*reply, largestMap) : reply;
    const auto map = plain ? MessagePack::Read(*plain) : Error{plain.ErrorText()};
    // The callers walk through Items, so anything but a list ends here.
    if (map && !map->IsArray())
        return Error{"the reply is no list"};
    return map;
}

std::vector<Road> ReadRoads(const Value& map)
{
    std::vector<Road> roads;
    for (const Value& line : map.Items())
    {
        if (!line.IsArray())
            line.Refuse("a road");
        // The reference holds only until the next emplace_back, which may move the roads.
        Road& road = roads.emplace_back();
        for (const Value& point : line.Items())
        {
            if (point.GetKind() != Value::Kind::Bytes)
                point.Refuse("a point");
            road.push_back(Corvane::Logic::SerializeInt::Byte2Vector(point));
        }
    }
    return roads;
}

void LogFailure(std::string_view what, std::string_view why)
{
    Log::Write(Log::Severity::Exception, Format("{0}: {1}", what, why));
}

}

// With none to leave, the address that is kept by then stays.
static Task<std::optional<Uri>> LookUp(std::string domain, std::optional<Uri> left)
{
    const auto text =
        ReadText(co_await Ask("address", "/settings/", "domain://" + domain, domain, Reply::Text));
    // The service names no address: the kept one stays and nothing is logged.
    if (text && text->empty())
        co_return std::nullopt;
    std::optional<Uri> kept;
    // Read after the wait, so an address stored meanwhile counts. With one to leave, none is
    // preferred.
    if (!left)
        ServerAddresses::Get().Find(domain, kept);
    const auto address = text ? Draw(*text, kept, left) : Error{text.ErrorText()};
    if (!address)
    {
        LogFailure("address", address.ErrorText());
        co_return std::nullopt;
    }
    // Reached only with an address that could be parsed; after a failure the old one stays.
    ServerAddresses::Get().Set(domain, *address);
    co_return *address;
}

Task<std::optional<Uri>> GetAddress(std::string domain)
{
    // Read before the request, as the address to leave: with "a" kept and "a,b" in the reply, the
    // result is "b".
    std::optional<Uri> kept;
    ServerAddresses::Get().Find(domain, kept);
    return LookUp(std::move(domain), std::move(kept));
}

std::optional<Uri> KeptAddress(const std::string& domain)
{
    std::optional<Uri> address;
    const ServerAddresses& known = ServerAddresses::Get();
    known.Find(domain, address);
    // The caller gets the kept address now, and the look-up serves later calls. It names no
    // address to leave, so the kept one is chosen again while the list has it.
    if (known.HasBegun() && !known.IsFresh(domain))
        MainThread::Post([domain] { LookUp(domain, {}).Detach(); });
    return address;
}

Task<std::optional<std::string>> GetServiceStatus(std::string domain)
{
    const auto text =
        ReadText(co_await Ask("status", "/status/", "domain://" + domain, Settings().Service, Reply::Text));
    if (!text)
        LogFailure("status", text.ErrorText());
    // Both cases give none, but only the failure was logged.
    if (!text || text->empty())
        co_return std::nullopt;
    co_return *text;
}

Task<Value> GetHotmap(std::string mapNoId, std::string type)
{
    const auto map = ReadMap(co_await Ask("hotmap", "/hotmap/" + Settings().Env + "/",
                                          mapNoId + "/" + type + "/", mapNoId + ":" + type, Reply::Map));
    const auto isBlock = [](const Value& item) {
        return item.IsNil() || item.GetKind() == Value::Kind::Bytes;
    };
    // One wrong block rejects the whole map; an empty list passes.
    if (map && std::ranges::all_of(map->Items(), isBlock))
        co_return *map;
    LogFailure("hotmap", map ? "a block holds no bytes" : map.ErrorText());
    co_return nullptr;
}

Task<std::optional<std::vector<Road>>> GetRoadmap(std::string mapNoId)
{
    const auto map = ReadMap(co_await Ask("roadmap", "/roadmap/" + Settings().Env + "/", mapNoId + "/build/",
                                          mapNoId, Reply::Map));
    // ReadRoads can throw in the middle of the list; the caller then gets none, not a part of the
    // roads.
    try
    {
        if (map)
            co_return ReadRoads(*map);
        LogFailure("roadmap", map.ErrorText());
    }
    catch (const DataError& error)
    {
        LogFailure("roadmap", error.what());
    }
    co_return std::nullopt;
}

}
