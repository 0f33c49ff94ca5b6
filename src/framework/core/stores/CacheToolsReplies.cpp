/*
 * Keeps fetched replies in the program's store, each with a time: lists as an array of two,
 * documents as an object with "d" and "t". The forms that take seconds store a time of expiry, and
 * call get only when nothing valid is kept. The merging forms store with 0 seconds, so the time is
 * that of the last reply; they hand it to get as since, fetch at each call and work the answer
 * into the kept list.
 */
#include "framework/core/stores/CacheTools.h"
#include "framework/core/texts/DateTools.h"

#include <algorithm>
#include <unordered_map>

namespace Qel::CacheTools {

namespace {

// A list and its time, as SetData stores them. Whatever else stands under the key counts as nothing.
struct KeptList
{
    // Stays nil when the entry has another shape, which readers take as a miss.
    Value list;
    int32_t time = 0;

    explicit KeptList(std::string_view key)
    {
        // The checks run from the outside in: kind and size are known before an element is looked
        // at.
        const Value entry = GetVal(key);
        if (!entry.IsArray() || entry.Size() != 2 || !entry.At(0).IsArray() || !entry.At(1).IsInteger())
            return;
        list = entry.At(0);
        time = entry.At(1).ToInt32();
    }
};

// Seconds in 32 bits, as stores hold them.
int32_t After(int32_t seconds)
{
    // A time beyond the range is cut to INT32_MAX, so a very long keeping ends there instead of
    // wrapping into the past.
    return DateTools::GetTime(std::min<int64_t>(DateTools::GetNow() + seconds, INT32_MAX));
}

// A text that is equal for fields that are, or none for objects and arrays, which equal only themselves.
std::string IdentityOf(const Json& field)
{
    switch (field.GetKind())
    {
    case Json::Kind::Missing:
    case Json::Kind::Null:
        // Items without the field and items with null in it share this identity, so they match
        // each other.
        return "null";
    case Json::Kind::Bool:
        return field.ToBool() ? "true" : "false";
    case Json::Kind::Text:
        // The leading quote keeps the text "5" apart from the number 5, and the text "true" from
        // the bool. It also makes the identity of an empty text differ from none.
        return "\"" + field.ToText();
    case Json::Kind::Object:
    case Json::Kind::Array:
        return {};
    default:
        return field.ToText();
    }
}

// A reply may bring thousands of items: each is found by its identity, not by a walk through the list.
void Merge(const Json& list, const Json& incoming, std::string_view id)
{
    // Where stored items share an identity, emplace keeps the place of the first, and that one is
    // replaced.
    std::unordered_map<std::string, size_t> places;
    for (size_t i = 0; i < list.Count(); i++)
        places.emplace(IdentityOf(list.At(i)[id]), i);
    for (size_t i = 0; i < incoming.Count(); i++)
    {
        const Json item = incoming.At(i);
        const std::string identity = IdentityOf(item[id]);
        // The count is the index the item gets if it is appended, so later items of the same reply
        // find it too. With stored ids 1, 2 and incoming 2, 3, 3, the first replaces index 1, the
        // second is appended at index 2, and the third replaces that one.
        const auto [place, isNew] = places.emplace(identity, list.Count());
        if (isNew || identity.empty())
            list.Append(item);
        else
            list.SetAt(place->second, item);
    }
}

}

Value GetData(std::string_view key)
{
    return GetData(key, DateTools::GetNowTime());
}

Value GetData(std::string_view key, int32_t time)
{
    const KeptList kept(key);
    // The stored second itself still counts: a time of 1060 is a hit at 1060 and a miss at 1061.
    return kept.time < time ? Value() : kept.list;
}

void SetData(std::string_view key, int32_t seconds, const Value& list)
{
    SetVal(key, ValueArray{list, After(seconds)});
}

Json GetJsonData(std::string_view key)
{
    return GetJsonData(key, DateTools::GetNowTime());
}

Json GetJsonData(std::string_view key, int32_t time)
{
    const Json entry = GetObjVal(key);
    return entry["t"].ToInt() < time ? Json() : entry["d"];
}

void SetJsonData(std::string_view key, int32_t seconds, const Json& node)
{
    SetObjVal(key, Json::Object({{"d", node}, {"t", After(seconds)}}));
}

void GetData(std::string_view key, int32_t seconds, const std::function<void(ListReply)>& get, ListReply cb)
{
    // On a hit the callback runs before this call returns, and get is not called.
    if (const Value kept = GetData(key); !kept.IsNil())
        return cb(kept);
    get([key = std::string(key), seconds, cb = std::move(cb)](const Value& list) {
        // The reply may come after the caller's text is gone, so the closure has its own string
        // for the key. An empty list is not nil: it is kept as an answer like others.
        if (!list.IsNil())
            SetData(key, seconds, list);
        // Called after the storing, so a callback that reads the key finds the new reply.
        cb(list);
    });
}

void GetJsonData(std::string_view key, int32_t seconds, const std::function<void(JsonReply)>& get,
                 JsonReply cb)
{
    if (const Json kept = GetJsonData(key); !kept.IsNone())
        return cb(kept);
    get([key = std::string(key), seconds, cb = std::move(cb)](const Json& node) {
        if (!node.IsNone())
            SetJsonData(key, seconds, node);
        cb(node);
    });
}

void GetData(std::string_view key, const std::function<void(int32_t since, ListReply)>& get, ListReply cb,
             std::function<bool(const Value& stored, const Value& incoming)> compare)
{
    const KeptList kept(key);
    get(kept.time, [key = std::string(key), kept, cb = std::move(cb),
                    compare = std::move(compare)](const Value& incoming) {
        Value merged = kept.list.IsNil() ? Value::Array(0) : kept.list;
        // New items are not compared with each other.
        const std::span<Value> stored = merged.EditItems();
        // New items wait here because appending to merged could move its items, and the span over
        // them would then point to freed memory.
        ValueArray added;
        for (const Value& item : incoming.Items())
        {
            const auto match =
                std::ranges::find_if(stored, [&](const Value& known) { return compare(known, item); });
            if (match != stored.end())
                *match = item;
            else
                added.push_back(item);
        }
        for (Value& item : added)
            merged.Append(std::move(item));
        // An empty result is not stored, so the time that the next fetch is told stays as it was.
        if (merged.Size() > 0)
            SetData(key, 0, merged);
        cb(merged);
    });
}

void GetData(std::string_view key, std::string_view id,
             const std::function<void(int32_t since, JsonReply)>& get, JsonReply cb)
{
    const Json entry = GetObjVal(key);
    // Anything but an array under "d" starts a new list.
    const Json list = entry["d"].IsArray() ? entry["d"] : Json::Array();
    get(entry["t"].ToInt(),
        [key = std::string(key), id = std::string(id), list, cb = std::move(cb)](const Json& incoming) {
            Merge(list, incoming, id);
            if (list.Count() > 0)
                SetJsonData(key, 0, list);
            cb(list);
        });
}

}
