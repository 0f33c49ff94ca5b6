#pragma once

#include "engine/base/text/EnumNames.h"
#include "framework/client/logic/map/ChessNotices.h"

// What the map session implements to hear of the cooperation channel. All calls come on the main thread.
// A record is an array, or nil where the server sent none.
namespace Qel::Corvane::Logic {

// The result of a map switch.
enum class MapStatus : uint8_t
{
    Empty,
    Stop,
    Wait,
    Success,
    Fail
};
std::span<const EnumName> NamesOf(MapStatus);

// A task that the map server gives this client to compute.
struct TaskItem
{
    TaskItem() = default;
    // Reads the eight slots of the wire. Throws DataError.
    explicit TaskItem(const Value& data);

    Value Content; // bytes of MessagePack, or nil
    Value From;
    int32_t Index = 0;
    std::string MapNoId;
    Value Params;      // an array, or nil
    bool Save = false; // the outcome is to be reported, by Index
    uint8_t Task = 0;
    int64_t Time = 0;
};

class CooperateAccountListener
{
public:
    virtual ~CooperateAccountListener() = default;

    // The player has no account on the map yet.
    virtual void OnRegister() {}
    virtual void OnAccount(const Value& /*objects*/) {}
};

class CooperateRenderListener : public virtual ChessStatusListener
{
public:
    // The block size of the map that was just switched to.
    virtual void BindBlock(Vec2i /*block*/) {}
    // The map is joined and readable. `reconnect`: it is the same map as before.
    virtual void OnReady(bool /*reconnect*/) {}
};

// The player's own objects. A create carries the full record, the others the form of UpdatePublicData.
class CooperateNoticeListener
{
public:
    virtual ~CooperateNoticeListener() = default;

    virtual void OnCreate(int32_t /*accountId*/, uint8_t /*type*/, const Value& /*id*/, const Value& /*obj*/)
    {
    }
    virtual void OnUpdate(int32_t /*accountId*/, uint8_t /*type*/, const Value& /*id*/, const Value& /*obj*/)
    {
    }
    virtual void OnDelete(int32_t /*accountId*/, uint8_t /*type*/, const Value& /*id*/, const Value& /*obj*/)
    {
    }
    virtual void OnRender(bool /*reconnect*/) {}
};

// The same for a client that manages a map.
class CooperateManagerNoticeListener
{
public:
    virtual ~CooperateManagerNoticeListener() = default;

    virtual void OnManagerCreate(const std::string& /*mapNoId*/, uint8_t /*managerType*/,
                                 const Value& /*managerId*/, uint8_t /*type*/, const Value& /*id*/,
                                 const Value& /*obj*/)
    {
    }
    virtual void OnManagerUpdate(const std::string& /*mapNoId*/, uint8_t /*managerType*/,
                                 const Value& /*managerId*/, uint8_t /*type*/, const Value& /*id*/,
                                 const Value& /*obj*/)
    {
    }
    virtual void OnManagerDelete(const std::string& /*mapNoId*/, uint8_t /*managerType*/,
                                 const Value& /*managerId*/, uint8_t /*type*/, const Value& /*id*/,
                                 const Value& /*obj*/)
    {
    }
    virtual void OnManagerRelease(const std::string& /*mapNoId*/) {}
    virtual void OnSwitchManager(const std::string& /*node*/) {}
    virtual void OnAllocManager(const std::string& /*mapNoId*/) {}
};

class CooperateTaskListener
{
public:
    virtual ~CooperateTaskListener() = default;

    // An entry is none where the server sent nil.
    virtual void OnTask(std::vector<std::optional<TaskItem>> tasks) = 0;
};

// Marks the executor of a map manager.
class CooperateManagerListener
{
public:
    virtual ~CooperateManagerListener() = default;
};

}
