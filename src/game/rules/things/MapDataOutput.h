/*
 * Connects the map objects with their surroundings through two interfaces. The input answers who
 * the local player is and fetches accounts and legions by id; the output is told when an object is
 * created, updated, sent a message or destroyed. The output's callbacks have empty bodies, so an
 * implementer overrides just the ones it needs.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>

namespace Qel::Corvane::Logic {
struct EventMessage;
}
namespace Qel::MapData {
class UpdateResult;
}

namespace Qel::MapData::Strategy {

// Declarations are enough for passing shared_ptr and references. Including the classes instead
// would make a cycle, as DataRender.h includes this header.
class Account;
class Area;
class Build;
class Item;
class Legion;
class Node;
class Unit;

// Who the local player is, and the way to the owners of other objects.
class MapDataInput
{
public:
    virtual ~MapDataInput() = default;

    // DataRender asks for these values at each test and keeps no copy, so its objects need no
    // update when the player's side changes.
    virtual int32_t GetAccountId() const = 0;
    virtual int32_t GetIdentity() const = 0;
    virtual int32_t GetLegionId() const = 0;
    virtual int32_t GetGroup() const = 0;
    // Fetch the short record. The callback gets null when there is no answer.
    virtual void GetAccountSimple(int32_t id, std::function<void(std::shared_ptr<Account>)> callback) = 0;
    virtual void GetLegionSimple(int32_t id, std::function<void(std::shared_ptr<Legion>)> callback) = 0;
};

// Shows the objects of a map. Main thread. Change sets and messages are valid during the call only.
class MapDataOutput
{
public:
    using EventMessage = Corvane::Logic::EventMessage;

    virtual ~MapDataOutput() = default;

    // An implementer may keep the shared_ptr beyond the call.
    virtual void CreateNode(const std::shared_ptr<Node>&) {}
    virtual void CreateUnit(const std::shared_ptr<Unit>&) {}
    virtual void CreateBuild(const std::shared_ptr<Build>&) {}
    virtual void CreateItem(const std::shared_ptr<Item>&) {}
    virtual void CreateArea(const std::shared_ptr<Area>&) {}

    virtual void UpdateNode(const std::shared_ptr<Node>&, const UpdateResult&) {}
    virtual void UpdateUnit(const std::shared_ptr<Unit>&, const UpdateResult&) {}
    virtual void UpdateBuild(const std::shared_ptr<Build>&, const UpdateResult&) {}
    virtual void UpdateItem(const std::shared_ptr<Item>&, const UpdateResult&) {}
    virtual void UpdateArea(const std::shared_ptr<Area>&, const UpdateResult&) {}

    virtual void MessageNode(const std::shared_ptr<Node>&, const EventMessage&) {}
    virtual void MessageUnit(const std::shared_ptr<Unit>&, const EventMessage&) {}
    virtual void MessageBuild(const std::shared_ptr<Build>&, const EventMessage&) {}
    virtual void MessageItem(const std::shared_ptr<Item>&, const EventMessage&) {}
    virtual void MessageArea(const std::shared_ptr<Area>&, const EventMessage&) {}

    // A shared_ptr that was kept must be let go here, or it holds the object in memory.
    virtual void DestroyNode(const std::shared_ptr<Node>&) {}
    virtual void DestroyUnit(const std::shared_ptr<Unit>&) {}
    virtual void DestroyBuild(const std::shared_ptr<Build>&) {}
    virtual void DestroyItem(const std::shared_ptr<Item>&) {}
    virtual void DestroyArea(const std::shared_ptr<Area>&) {}
};

}
