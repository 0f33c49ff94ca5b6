/*
 * Describes props, shop goods and equipment as schemas. Most fields are taken as they come; the
 * prop alone derives flags, which tell whether it can be used, sold, or only sold. The shop row
 * wraps a whole prop, so those flags are part of its info too.
 */
#include "game/records/definitions/ItemRows.h"

#include "game/records/common/Conditions.h"
#include "game/records/common/ShowTexts.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

Json IsUsableProp(const Json& prop)
{
    // Modes 0 and 2 are the usable ones; a prop of mode 1 gets isUse false.
    return prop["mode"].ToInt() == 0 || prop["mode"].ToInt() == 2;
}

Json IsSellableProp(const Json& prop)
{
    return prop["canSell"].ToBool();
}

Json IsOnlyForSale(const Json& prop)
{
    // This reads the derived flags, not mode and canSell. A prop of mode 1 with canSell true has
    // isUse false and isSell true, so it is only for sale; with mode 2 it is not.
    return !prop["isUse"].ToBool() && prop["isSell"].ToBool();
}

}

// clang-format off
const Schema& PropInfo::fields()
{
    // isOnlySell must stay after isUse and isSell, whose results it combines.
    static const Schema schema("PropInfo", "道具结构", {
        Int("id", "id"),
        String("name", "标题"),
        String("desc", "描述"),
        String("icon", "图标"),
        Int("quality", "质量"),
        Boolean("canSell", "是否可卖"),
        Byte("mode", "道具模式"),
        Int("max", "max"),
        Int("direct_id", "指令id"),
        List("require", "装载条件", CompareDataRelationReachInfo::fields),
        List("effect", "使用效果", ShowTextInfo::fields),
        List("receive", "使用得到", RelationTextInfo::fields),
        List("sell_receive", "出售得到", RelationTextInfo::fields),
        String("type", "种类"),
        Boolean("isUse", "使用").Custom(IsUsableProp),
        Boolean("isSell", "出售").Custom(IsSellableProp),
        Boolean("isOnlySell", "仅出售").Custom(IsOnlyForSale),
    });
    return schema;
}

const Schema& ShopPropInfo::fields()
{
    // The prop comes inside the row: info has no Referer, so no table is consulted for it. The
    // require and consume here belong to the purchase, while info has a require of its own.
    static const Schema schema("ShopPropInfo", "商品道具结构", {
        Int("id", "id"),
        List("consume", "购买消耗", DataRelationReachInfo::fields),
        List("require", "购买条件", CompareDataRelationReachInfo::fields),
        Struct("info", "道具信息", PropInfo::fields),
    });
    return schema;
}

const Schema& EquipLevelInfo::fields()
{
    static const Schema schema("EquipLevelInfo", "装备等级信息", {
        Int("level", "等级"),
        String("name", "标题"),
        String("desc", "描述"),
        List("require", "升级条件", CompareDataRelationReachInfo::fields),
        List("effect", "佩戴效果", ShowTextInfo::fields),
        List("decompose", "分解所得", RelationTextInfo::fields),
        List("intensify", "强化所需", DataRelationReachInfo::fields),
    });
    return schema;
}

const Schema& EquipInfo::fields()
{
    // Equipment has no canSell to derive isSell from, so the field relies on its default of true.
    static const Schema schema("EquipInfo", "装备信息", {
        Int("id", "id"),
        String("name", "标题"),
        String("desc", "描述"),
        String("icon", "图标"),
        Int("quality", "品级"),
        String("location", "位置"),
        List("sell_receive", "出售得到", RelationTextInfo::fields),
        Boolean("isSell", "出售").Default(true),
    });
    return schema;
}

const Schema& EquipFeatInfo::fields()
{
    static const Schema schema("EquipFeatInfo", "装备特技信息", {
        Int("id", "id"),
        String("name", "标题"),
        String("desc", "描述"),
        Int("quality", "品级"),
        List("require", "装载条件", CompareDataRelationReachInfo::fields),
        List("effect", "效果", ShowAttrTextInfo::fields),
    });
    return schema;
}
// clang-format on

}
