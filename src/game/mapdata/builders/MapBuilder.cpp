/*
 * Gathers a map template and exchanges it with the map service over HTTP. The setters fill the
 * path, the definition and the selected positions, which are written out separately and passed to
 * the static requests by the caller. Creating, updating and marking cells share one POST helper
 * that returns a number or an error; the path query is a GET with a packed reply.
 */
#include "game/mapdata/builders/MapBuilder.h"

#include "engine/base/codecs/Base64.h"
#include "engine/base/text/Uri.h"
#include "engine/base/values/MessagePack.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/core/LogTools.h"
#include "framework/shell/services/Manager.h"

namespace Qel::MapData {

namespace SerializeInt = Corvane::Logic::SerializeInt;

static std::string MapServiceUrl(const std::string& path)
{
    return Manager::Url(Manager::Settings().mapApi + path);
}

// The parameters are taken by value because a coroutine keeps its own copies while it waits; a
// reference to a caller's temporary could dangle.
static Task<Result<int32_t>> PostToMapService(std::string path, Json body)
{
    const Result<Json> result = co_await Manager::Post(MapServiceUrl(path), std::move(body));
    if (!result)
        co_return Error{result.ErrorText()};
    co_return result->ToInt();
}

// Adds what a create and an update both send behind their own members.
static Json WithMapTemplate(Json body, const std::string& pathData, const Json& defineData)
{
    body.Set("people", 100);
    body.Set("aiNumber", 10);
    // The path is raw MessagePack, which a JSON string cannot carry as it is. It must arrive here
    // unencoded, or it would be encoded twice.
    body.Set("path", Base64::Encode(pathData));
    body.Set("define", defineData.Write());
    return body;
}

static std::string CellAsBase64(Vec2i cell)
{
    const Value packed = SerializeInt::Vector2Byte(cell);
    return Base64::Encode(std::string(packed.BytesView().begin(), packed.BytesView().end()));
}

static std::vector<Vec2i> CellsOfPathReply(const Json& result)
{
    const Result<std::string> bytes = Base64::Decode(result.TextView());
    // A Base64 failure becomes a DataError, so that PathMap handles it in the same place as a
    // reply that does not unpack.
    if (!bytes)
        throw DataError(bytes.ErrorText());
    return SerializeInt::Bytes2Vectors(Wire::Unpack(Value::Bytes(*bytes)));
}

MapBuilder& MapBuilder::Size(int32_t width, int32_t height)
{
    path.Size = {width, height};
    return *this;
}

MapBuilder& MapBuilder::Block(int32_t width, int32_t height)
{
    path.Block = {width, height};
    return *this;
}

MapBuilder& MapBuilder::Center(Vec2i center)
{
    path.Center = center;
    return *this;
}

MapBuilder& MapBuilder::Mode(MapMode mode)
{
    path.Mode = mode;
    return *this;
}

MapBuilder& MapBuilder::SetBoundary(std::vector<Vec2i> boundary)
{
    path.Boundary = std::move(boundary);
    return *this;
}

MapBuilder& MapBuilder::SetDataNode(std::vector<DataNode> nodes)
{
    path.DataNodes = std::move(nodes);
    return *this;
}

// Appends, whereas SetBoundary and SetDataNode replace the whole list.
MapBuilder& MapBuilder::AddDefineNode(DefineNodeData node)
{
    define.Nodes.push_back(std::move(node));
    return *this;
}

MapBuilder& MapBuilder::SelectPosition(std::string_view name, Vec2i position)
{
    // The id is derived from the position, and nothing is merged: the same cell selected twice
    // gives two entries with one id.
    MapPosition& added = positions.emplace_back();
    added.Id = SerializeInt::Vector2String(position);
    added.Name = name;
    added.Position = position;
    return *this;
}

std::string MapBuilder::SelectPosition() const
{
    return MessagePack::Write(MapPosition::Array(positions));
}

std::string MapBuilder::PathData() const
{
    return MessagePack::Write(path.Object());
}

// Sends no selected positions; only UpdateMap takes them.
Task<Result<int32_t>> MapBuilder::CreateMap(std::string userId, std::string pathData, Json defineData)
{
    const Json body = Json::Object({{"userId", userId}, {"name", "test"}});
    return PostToMapService("/create", WithMapTemplate(body, pathData, defineData));
}

Task<Result<int32_t>> MapBuilder::UpdateMap(std::string userId, int32_t mapId, std::string pathData,
                                            Json defineData, std::string selectPosition)
{
    // The map id takes the place of the name that a create sends. As with the path,
    // `selectPosition` is expected as the raw bytes from SelectPosition.
    const Json body =
        WithMapTemplate(Json::Object({{"userId", userId}, {"mapId", mapId}}), pathData, defineData);
    body.Set("selectPosition", Base64::Encode(selectPosition));
    return PostToMapService("/update", body);
}

Task<Result<int32_t>> MapBuilder::PointMap(std::string mapNo, int32_t key, std::vector<Vec2i> positions)
{
    const Json list = Json::Array();
    // Each cell becomes its own entry, and they share the one key. No cells give an empty list,
    // which is still sent.
    for (const Vec2i position : positions)
        list.Append(Json::Object({{"position", SerializeInt::Vector2String(position)}, {"key", key}}));
    const Json body = Json::Object(
        {{"type", "roadblock"}, {"minX", 0}, {"minY", 0}, {"maxX", 0}, {"maxY", 0}, {"list", list}});
    // Escaping keeps a character such as a slash in the map number from altering the path.
    return PostToMapService("/points/" + Uri::Escape(mapNo), body);
}

// Gives nullopt when the request fails or the reply cannot be read. An empty list means something
// else: the reply was read and held no cells.
Task<std::optional<std::vector<Vec2i>>> MapBuilder::PathMap(std::string mapNo, Vec2i start, Vec2i end)
{
    const Json query = Json::Object({{"start", CellAsBase64(start)}, {"end", CellAsBase64(end)}});
    const Result<Json> result = co_await Manager::Get(MapServiceUrl("/path/" + Uri::Escape(mapNo)), query);
    try
    {
        if (result)
            co_return CellsOfPathReply(*result);
    }
    catch (const DataError& error)
    {
        LogTools::Error("The path on map {0} cannot be read: {1}", mapNo, error.what());
    }
    co_return std::nullopt;
}

}
