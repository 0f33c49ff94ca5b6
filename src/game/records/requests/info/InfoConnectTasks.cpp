/*
 * Sends the requests for tasks, orders and messages to Instance() and hands the caller's reply
 * callback along with them. The shape of the answer picks the call: RequestList for rows that are
 * decoded with a record schema, RequestObject for one record, RequestBool for a plain outcome. The
 * arguments in braces are positional, so their order is part of the request. Nothing is stored or
 * checked here; the functions return no result of their own, and what comes back goes to the
 * reply.
 */
#include "game/records/requests/InfoConnect.h"

#include "game/records/players/Orders.h"
#include "game/records/players/Rewards.h"
#include "game/records/players/Tasks.h"

namespace game::Corvane::InfoConnect {

using namespace project::core;
using namespace project::core::Corvane;

// These codes are the second argument of both UserMessageOp and LegionMessageOp, so a changed
// number changes the requests for both kinds of message.
constexpr int32_t readMessage = 1;
constexpr int32_t claimMessage = 2;
constexpr int32_t deleteMessage = 3;

void GetNewTask(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::TaskNewcomer, {}, TaskInfo::fields(), reply);
}

void GetDayTask(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::TaskDaily, {}, TaskInfo::fields(), reply);
}

void GetAutoTask(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::TaskAuto, {}, TaskInfo::fields(), reply);
}

void GetSignTask(const Reply<Json>& reply)
{
    // The answer is one wrapping record, so it goes through RequestObject and SignTaskWrap, where
    // the other task lists use TaskInfo rows.
    Instance().RequestObject(InfoEvent::TaskSign, {}, SignTaskWrap::fields(), reply);
}

void GetUserLegionTask(int32_t updateTime, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::TaskFromWithUserLegion, {updateTime}, TaskInfo::fields(), reply);
}

void GetLegionTask(int32_t updateTime, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::TaskFromLegion, {updateTime}, TaskInfo::fields(), reply);
}

void ReceiveTask(const std::string& taskId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::TaskReceive, {taskId}, reply);
}

void LegionReleaseTask(int32_t id, int32_t people, const Value& target, int32_t targetNumber, int32_t money,
                       int32_t endTime, const Reply<bool>& reply)
{
    // The six values go out in the order of the parameters. target is a Value, so the caller
    // decides its kind, while the others have fixed types.
    Instance().RequestBool(InfoEvent::TaskReleaseToLegion, {id, people, target, targetNumber, money, endTime},
                           reply);
}

void FinishNewTask(const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::TaskFinishNewcomer, {}, reply);
}

void GetLegionTaskDetail(const std::string& taskId, const Reply<Json>& reply)
{
    Instance().RequestObject(InfoEvent::TaskFromLegionDetail, {taskId}, TaskLegionDetail::fields(), reply);
}

void LegionGetOrder(const Reply<Json>& reply)
{
    Instance().RequestObject(InfoEvent::LegionOrderList, {}, LegionOrderWrap::fields(), reply);
}

void LegionTransactionOrder(const std::string& orderId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::LegionOrderTransaction, {orderId}, reply);
}

void RefreshLegionOrder(const Reply<Json>& reply)
{
    // Decoded with the same schema as the answer of LegionGetOrder, so a caller can treat a
    // refreshed list like a first one.
    Instance().RequestObject(InfoEvent::LegionOrderRefresh, {}, LegionOrderWrap::fields(), reply);
}

void UserGetOrder(const Reply<Json>& reply)
{
    Instance().RequestObject(InfoEvent::UserOrderList, {}, UserOrderWrap::fields(), reply);
}

void UserTransactionOrder(const std::string& orderId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UserOrderTransaction, {orderId}, reply);
}

void RefreshUserOrder(const Reply<Json>& reply)
{
    Instance().RequestObject(InfoEvent::UserOrderRefresh, {}, UserOrderWrap::fields(), reply);
}

void ListUserMessage(int32_t id, int32_t size, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::UserMessage, {id, size}, UserMessage::fields(), reply);
}

void ReadUserMessage(const std::string& messageId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UserMessageOp, {messageId, readMessage}, reply);
}

void ReceiveUserMessage(const std::string& messageId, const Reply<bool>& reply)
{
    // ReceiveUserMessage("77", reply) sends {"77", 2}: the same event as reading and deleting,
    // told apart by the code alone.
    Instance().RequestBool(InfoEvent::UserMessageOp, {messageId, claimMessage}, reply);
}

void DeleteUserMessage(const std::string& messageId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UserMessageOp, {messageId, deleteMessage}, reply);
}

void ListLegionMessage(int32_t id, int32_t size, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::LegionMessage, {id, size}, LegionMessage::fields(), reply);
}

void ReadLegionMessage(const std::string& messageId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::LegionMessageOp, {messageId, readMessage}, reply);
}

void ReceiveLegionMessage(const std::string& messageId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::LegionMessageOp, {messageId, claimMessage}, reply);
}

void DeleteLegionMessage(const std::string& messageId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::LegionMessageOp, {messageId, deleteMessage}, reply);
}

}
