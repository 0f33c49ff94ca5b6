/*
 * Describes exchange orders and the two boards that list them, one for the player and one for the
 * legion. Each order derives "satisfy" and "error" from its "provide" list, through the same
 * helper class, so both answers rest on the same goods.
 */
#include "game/records/players/Orders.h"

#include "game/records/common/Conditions.h"
#include "game/records/common/ShowDataInfo.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

// Judges what the player has to give, not what the exchange returns.
Json CanProvide(const Json& order)
{
    return DataRelationInfo::CompareResult(order["provide"]);
}

Json OrderError(const Json& order)
{
    return DataRelationInfo::GetError(order["provide"]);
}

}

// clang-format off
const Schema& OrderInfo::fields()
{
    static const Schema schema("OrderInfo", "订单信息", {
        String("id", "Id"),
        String("title", "标题"),
        List("provide", "提供", DataRelationReachInfo::fields),
        List("exchange", "兑换", ShowDataInfo::fields),
        Boolean("satisfy", "满足条件").Custom(CanProvide),
        Boolean("error", "错误").Custom(OrderError),
    });
    return schema;
}

const Schema& UserOrderWrap::fields()
{
    // Unlike the legion's board, the player's board also carries a refresh cost and a flag for a
    // free refresh.
    static const Schema schema("UserOrderWrap", "用户订单结构", {
        List("list", "列表", OrderInfo::fields),
        Times("nextRefresh", "下次刷新"),
        List("consume", "刷新费用", DataRelationReachInfo::fields),
        Boolean("canFree", "免费刷新"),
    });
    return schema;
}

const Schema& LegionOrderWrap::fields()
{
    static const Schema schema("LegionOrderWrap", "军团订单结构", {
        List("list", "列表", OrderInfo::fields),
        Times("nextRefresh", "下次刷新"),
    });
    return schema;
}
// clang-format on

}
