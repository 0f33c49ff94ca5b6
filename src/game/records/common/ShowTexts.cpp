/*
 * Declares the records for display texts, whose format arguments end up as one comma-separated
 * text whichever way they arrive.
 */
#include "game/records/common/ShowTexts.h"

#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

Json JoinedTexts(const Json& texts)
{
    std::string joined;
    // The list "a", "b" becomes "a,b", and an empty list becomes empty text. Nothing is escaped,
    // so an argument must not contain a comma itself.
    for (size_t i = 0; i < texts.Count(); i++)
        joined += (i == 0 ? "" : ",") + texts[i].ToText();
    return joined;
}

}

// clang-format off
const Schema& ShowTextInfo::fields()
{
    static const Schema schema("ShowTextInfo", "效果信息", {
        String("key", "语言包key"),
        String("content", "动态内容数组,逗号分割"),
    });
    return schema;
}

const Schema& ShowTextListInfo::fields()
{
    // The fix replaces the decoded list with the joined text, so "content" reads the same as in
    // ShowTextInfo.
    static const Schema schema("ShowTextListInfo", "效果信息", {
        String("key", "语言包key"),
        List("content", "动态内容数组", Field::String).Fix(JoinedTexts),
    });
    return schema;
}

const Schema& ShowAttrTextInfo::fields()
{
    static const Schema schema("ShowAttrTextInfo", "属性效果信息", {
        String("attr", "attr语言包key"),
        String("format", "format语言包key"),
        String("content", "动态内容数组,逗号分割"),
    });
    return schema;
}

const Schema& ShowAttrCompareTextInfo::fields()
{
    static const Schema schema("ShowAttrCompareTextInfo", "属性效果比较信息", {
        String("attr", "attr语言包key"),
        String("format", "format语言包key"),
        String("content", "动态内容数组,逗号分割"),
        Int("compare", "比较值").Ignore(),
        Int("compareAbs", "绝对值").Ignore(),
    });
    return schema;
}
// clang-format on

}
