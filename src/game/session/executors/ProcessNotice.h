#pragma once

#include "game/rules/things/MapDataOutput.h"

// What the owner of an executor implements. It is held by Ref, so the object must be Referable. All calls
// come on the main thread, and a change set is valid during the call only.
namespace Qel::MapData::Strategy {

// Hears of the executor's objects, each time just before the scene does.
class ProcessNotice
{
public:
    virtual ~ProcessNotice() = default;

    virtual void OnUpdateNode(const std::shared_ptr<Node>&, const UpdateResult&) {}
    virtual void OnUpdateUnit(const std::shared_ptr<Unit>&, const UpdateResult&) {}
    virtual void OnUpdateBuild(const std::shared_ptr<Build>&, const UpdateResult&) {}
    virtual void OnUpdateItem(const std::shared_ptr<Item>&, const UpdateResult&) {}

    virtual void OnAddNode(const std::shared_ptr<Node>&) {}
    virtual void OnAddUnit(const std::shared_ptr<Unit>&) {}
    virtual void OnAddBuild(const std::shared_ptr<Build>&) {}
    virtual void OnAddItem(const std::shared_ptr<Item>&) {}

    virtual void OnRemoveNode(const std::shared_ptr<Node>&) {}
    virtual void OnRemoveUnit(const std::shared_ptr<Unit>&) {}
    virtual void OnRemoveBuild(const std::shared_ptr<Build>&) {}
    virtual void OnRemoveItem(const std::shared_ptr<Item>&) {}
};

// Also hears of changes to the account itself, as soon as they arrive.
class AccountNotice : public ProcessNotice
{
public:
    virtual void OnUpdateAccount(const std::shared_ptr<Account>&, const UpdateResult&) {}
};

// Hears of the nodes at the positions that an executor has registered.
class RegisterNodeNotice
{
public:
    virtual ~RegisterNodeNotice() = default;
    virtual void OnRegisterNode(const std::shared_ptr<Node>& node) = 0;
};

}
