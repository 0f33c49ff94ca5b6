/*
 * Builds and updates the plain JSON states that pages keep, and declares schemas for these and a
 * few other page records. A paged list starts with Make, is marked by Load or Last while a request
 * runs, and takes the answer through Add, which clears the mark again. These methods change the
 * state they are given in place and hand it back for convenience.
 */
#include "game/records/common/PageRecords.h"

#include "game/records/players/Users.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

Json ListInfo::Make(int32_t size)
{
    return Json::Object({{"page", 0},
                         {"data", Json::Array()},
                         {"size", size},
                         {"total", 0},
                         {"index", -1},
                         {"end", false},
                         {"loading", false}});
}

Json ListInfo::Load(const Json& state)
{
    // Only Add resets this flag, so a request that fails leaves the list marked until the caller
    // clears it.
    state.Set("loading", true);
    return state;
}

Json ListInfo::Last(const Json& state)
{
    // The total equals the number of rows held, so with 5 rows this reads index 4. An empty list
    // gives index -1, and the object check below turns the result into null.
    const Json row = Load(state)["data"][state["total"].ToInt() - 1];
    return row.IsObject() ? row : nullptr;
}

Json ListInfo::Add(const Json& state, const Json& rows)
{
    const Json data = state["data"];
    // Taken once before appending, because the size of this page alone also decides "end" below.
    const size_t count = rows.Count();
    for (size_t i = 0; i < count; i++)
        data.Append(rows[i]);
    state.Set("page", state["page"].ToInt() + 1);
    // Counts the rows loaded so far, not those that exist elsewhere.
    state.Set("total", data.Count());
    // Compares signed with unsigned by value. With size 20, a page of 7 rows ends the list but one
    // of 20 does not, so a list of exactly 20 rows ends only after a further, empty page.
    state.Set("end", std::cmp_less(count, state["size"].ToInt()));
    state.Set("loading", false);
    return state;
}

Json CompareInfo::Make(const Json& old)
{
    // The record after the change is not known yet, so "new" starts as null.
    return Make(nullptr, old);
}

Json CompareInfo::Make(const Json& changed, const Json& old)
{
    return Json::Object({{"old", old}, {"new", changed}});
}

// clang-format off
const Schema& LogInfo::fields()
{
    static const Schema schema("LogInfo", "日志结构", {
        String("date", "时间"),
        String("type", "类型"),
        String("category", "分类"),
        String("value", "内容"),
    });
    return schema;
}

const Schema& UiInfo::fields()
{
    static const Schema schema("UiInfo", "UI信息", {
        Byte("event", "事件"),
        Byte("key", "key"),
        Int("value", "值"),
    });
    return schema;
}

const Schema& ListInfo::fields()
{
    static const Schema schema("ListInfo", "列表数据格式", {
        String("page", "页数"),
        String("data", "数据"),
        String("size", "数量"),
        String("total", "总数"),
        String("index", "索引"),
        String("loading", "加载中"),
    });
    return schema;
}

const Schema& CompareInfo::fields()
{
    static const Schema schema("CompareInfo", "比较数据格式", {
        String("new", "新的"),
        String("old", "旧的"),
    });
    return schema;
}

const Schema& ChatInfo::fields()
{
    static const Schema schema("ChatInfo", "聊天信息", {
        String("channel", "频道"),
        String("content", "内容"),
        Struct("user", "用户信息", OtherUser::fields),
        Boolean("self", "自己"),
    });
    return schema;
}

const Schema& BuffInfo::fields()
{
    static const Schema schema("BuffInfo", "Buff信息", {
        String("key", "Key"),
        String("name", "名称"),
        Int("number", "数量"),
    });
    return schema;
}
// clang-format on

}
