/*
 * Sends the requests about the player's props, equipment and units. Queries name the fields their
 * rows are read by; actions mostly answer with a bool, and some with a list of ShowDataInfo rows.
 * Everything goes through the shared Instance() as positional arguments, with no checks on ranges
 * or on ids. Nothing here updates local records after an action, so callers should not take a true
 * answer as a sign that this code has done so.
 */
#include "game/records/requests/InfoConnect.h"

#include "game/records/common/ShowDataInfo.h"
#include "game/records/players/OwnedItems.h"
#include "game/records/players/OwnedUnits.h"
#include "game/records/requests/Arguments.h"

namespace game::Corvane::InfoConnect {

using namespace project::core;
using namespace project::core::Corvane;

void Props(int32_t updateTime, const Reply<JsonArray>& reply)
{
    // The updateTime is passed through as given; Equips and Units take one in the same way.
    Instance().RequestList(InfoEvent::Props, {updateTime}, UserPropInfo::fields(), reply);
}

void UseProp(int32_t userPropId, uint8_t type, const Value& id, const Reply<JsonArray>& reply)
{
    // Using a prop answers with a list, not a bool. SellProp and DismantleEquip share that row
    // shape.
    Instance().RequestList(InfoEvent::UseProp, {userPropId, type, id}, ShowDataInfo::fields(), reply);
}

void SellProp(int32_t userPropId, int32_t number, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::SellProp, {userPropId, number}, ShowDataInfo::fields(), reply);
}

void PutOnProp(int32_t userPropId, const std::string& userUnitId, int32_t index, int32_t number,
               const Reply<bool>& reply)
{
    // Four arguments, of which the first, third and fourth are all int32_t. The index must come
    // before the number; the compiler can't tell them apart.
    Instance().RequestBool(InfoEvent::PutOnProp, {userPropId, userUnitId, index, number}, reply);
}

void PutOutProp(int32_t propId, const std::string& userUnitId, int32_t index, const Reply<bool>& reply)
{
    // The first argument is a propId, while PutOnProp takes a userPropId, so don't assume that the
    // same value fits both calls.
    Instance().RequestBool(InfoEvent::PutOutProp, {propId, userUnitId, index}, reply);
}

void Equips(int32_t updateTime, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::Equips, {updateTime}, UserEquipInfo::fields(), reply);
}

void IntensifyEquip(int32_t userEquipId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::IntensifyEquip, {userEquipId}, reply);
}

void DismantleEquip(int32_t userEquipId, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::DismantleEquip, {userEquipId}, ShowDataInfo::fields(), reply);
}

void EquipDetail(int32_t userEquipId, const Reply<Json>& reply)
{
    // Reads a single object with the same fields as the rows of Equips.
    Instance().RequestObject(InfoEvent::EquipDetail, {userEquipId}, UserEquipInfo::fields(), reply);
}

void PutOnEquip(int32_t userEquipId, const std::string& userUnitId, int32_t index,
                const std::string& location, const Reply<bool>& reply)
{
    // The index and the location are both needed to put equipment on; PutOutEquip sends neither,
    // just the equipment and the unit.
    Instance().RequestBool(InfoEvent::PutOnEquip, {userEquipId, userUnitId, index, location}, reply);
}

void PutOutEquip(int32_t userEquipId, const std::string& userUnitId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::PutOutEquip, {userEquipId, userUnitId}, reply);
}

void Units(int32_t updateTime, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::Units, {updateTime}, UserUnitInfo::fields(), reply);
}

void UnitDetail(const std::string& userUnitId, const Reply<Json>& reply)
{
    // Uses UserUnitDetailInfo, not the UserUnitInfo of Units and UnitList. UnitCurrent has yet
    // another set of fields, so code written for one answer may not find its keys in another.
    Instance().RequestObject(InfoEvent::UnitDetail, {userUnitId}, UserUnitDetailInfo::fields(), reply);
}

void UnitCurrent(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::UnitCurrent, {}, UserFightUnitInfo::fields(), reply);
}

void UnitList(const std::vector<std::string>& userUnitIds, const Reply<JsonArray>& reply)
{
    // All ids form one argument. An empty list is not caught here and still sends a request.
    Instance().RequestList(InfoEvent::UnitList, {Arguments::Texts(userUnitIds)}, UserUnitInfo::fields(),
                           reply);
}

void UpUnitPower(const std::string& userUnitId, int32_t powerId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UpUnitPower, {userUnitId, powerId}, reply);
}

void ResetUnitPower(const std::string& userUnitId, const Reply<bool>& reply)
{
    // Names only the unit, with no powerId, so a caller can't limit the reset to one power.
    Instance().RequestBool(InfoEvent::ResetUnitPower, {userUnitId}, reply);
}

void UnitCreate(const std::string& name, int32_t unitId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UnitCreate, {name, unitId}, reply);
}

void UnitDelete(const std::string& userUnitId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UnitDelete, {userUnitId}, reply);
}

void UnitChangeTargetMode(const std::string& userUnitId, int32_t prioritySelect, int32_t targetSelect,
                          const Reply<bool>& reply)
{
    // Both settings are sent each time, so a caller who wants to change one must also pass the
    // current value of the other.
    Instance().RequestBool(InfoEvent::UnitChangeTargetMode, {userUnitId, prioritySelect, targetSelect},
                           reply);
}

void UnitChangeAiMode(const std::string& userUnitId, bool behaviorAuto, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UnitChangeAiMode, {userUnitId, behaviorAuto}, reply);
}

void UnitSort(const std::string& userUnitId, int32_t index, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UnitSort, {userUnitId, index}, reply);
}

void UnitDepart(const std::vector<std::string>& userUnitId, const Reply<Vec2i>& reply)
{
    // Takes a list of units in spite of the singular parameter name, and answers with a Vec2i.
    Instance().RequestVector(InfoEvent::UnitDepart, {Arguments::Texts(userUnitId)}, reply);
}

void UnitWithRepair(const std::string& userUnitId, bool isAd, bool speed, const Reply<bool>& reply)
{
    // The two flags are neighbouring bools, so a swap compiles silently: isAd goes first, speed
    // second. UnitWithTrain and UnitToFree keep the same order.
    Instance().RequestBool(InfoEvent::UnitWithRepair, {userUnitId, isAd, speed}, reply);
}

void UnitWithTrain(const std::string& userUnitId, bool isAd, bool speed, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UnitWithTrain, {userUnitId, isAd, speed}, reply);
}

void UnitToFree(const std::string& userUnitId, bool isAd, bool speed, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UnitToFree, {userUnitId, isAd, speed}, reply);
}

void UnitWithReady(const std::string& userUnitId, bool flag, int32_t index, const Reply<bool>& reply)
{
    // The index is sent even when flag is false, so the argument list has three entries in either
    // case.
    Instance().RequestBool(InfoEvent::UnitWithReady, {userUnitId, flag, index}, reply);
}

void UnitWithLock(const std::string& userUnitId, bool flag, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UnitWithLock, {userUnitId, flag}, reply);
}

}
