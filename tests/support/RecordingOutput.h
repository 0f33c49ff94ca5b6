/*
 * Turns the calls that a map session makes on its scene and its account listener into lines of
 * text, so that a test can compare them in order. Creates, updates, events and destroys go through
 * four private helpers into `calls`, while added and removed units and account updates go into
 * `notices`. Beside the text, `shown` holds the objects that were created and not yet destroyed,
 * under the same names that the lines use.
 */
#pragma once

#include "engine/base/text/Format.h"
#include "game/mapdata/blocks/MapDataNotice.h"
#include "game/mapdata/fields/FieldsDefine.h"
#include "game/session/executors/ProcessNotice.h"
#include "game/session/feed/Kinds.h"

#include <map>

namespace Qel::MapData::Strategy {

// A scene for the map session that only keeps what it is shown. An object's name is its kind and id:
// "unit a", "build (1, 2)".
class RecordingOutput : public Referable, public MapDataOutput, public AccountNotice
{
public:
    // The name is also the key in `shown`, so an object must keep its kind and id between its
    // create and its destroy, or the entry stays behind.
    static std::string NameOf(const DataRender& object)
    {
        return object.GetFieldDefine().DataKey + " " + BaseData::IdText(object.GetId());
    }
    // Leaves the list empty, so the next call returns just the lines that came in between.
    // `notices` and `shown` stay as they are.
    std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }

    void CreateNode(const std::shared_ptr<Node>& o) override { Create(o); }
    void CreateUnit(const std::shared_ptr<Unit>& o) override { Create(o); }
    void CreateBuild(const std::shared_ptr<Build>& o) override { Create(o); }
    void CreateItem(const std::shared_ptr<Item>& o) override { Create(o); }
    void CreateArea(const std::shared_ptr<Area>& o) override { Create(o); }

    void UpdateUnit(const std::shared_ptr<Unit>& o, const UpdateResult& r) override { Update(*o, r); }
    void UpdateBuild(const std::shared_ptr<Build>& o, const UpdateResult& r) override { Update(*o, r); }
    void UpdateNode(const std::shared_ptr<Node>& o, const UpdateResult& r) override { Update(*o, r); }
    void UpdateItem(const std::shared_ptr<Item>& o, const UpdateResult& r) override { Update(*o, r); }
    void UpdateArea(const std::shared_ptr<Area>& o, const UpdateResult& r) override { Update(*o, r); }
    void MessageUnit(const std::shared_ptr<Unit>& o, const EventMessage& m) override { Play(*o, m); }
    void MessageBuild(const std::shared_ptr<Build>& o, const EventMessage& m) override { Play(*o, m); }
    void MessageItem(const std::shared_ptr<Item>& o, const EventMessage& m) override { Play(*o, m); }
    void MessageNode(const std::shared_ptr<Node>& o, const EventMessage& m) override { Play(*o, m); }

    void DestroyNode(const std::shared_ptr<Node>& o) override { Destroy(*o); }
    void DestroyUnit(const std::shared_ptr<Unit>& o) override { Destroy(*o); }
    void DestroyBuild(const std::shared_ptr<Build>& o) override { Destroy(*o); }
    void DestroyItem(const std::shared_ptr<Item>& o) override { Destroy(*o); }
    void DestroyArea(const std::shared_ptr<Area>& o) override { Destroy(*o); }

    void OnAddUnit(const std::shared_ptr<Unit>& o) override { notices.push_back("add " + NameOf(*o)); }
    void OnRemoveUnit(const std::shared_ptr<Unit>& o) override { notices.push_back("remove " + NameOf(*o)); }
    void OnUpdateAccount(const std::shared_ptr<Account>&, const UpdateResult&) override
    {
        notices.push_back("account");
    }

    // Shares ownership, so an object lives on here until its destroy, even when the session has
    // let go of it.
    std::map<std::string, std::shared_ptr<DataRender>> shown;
    std::vector<std::string> calls;
    std::vector<std::string> notices;
    int doubled = 0; // creates for objects that were shown already

private:
    void Create(const std::shared_ptr<DataRender>& object)
    {
        calls.push_back("create " + NameOf(*object));
        // emplace keeps the old entry when the name is there already and reports false, which
        // counts as 1 here: two creates of "unit a" in a row leave the first object in the map and
        // `doubled` at 1.
        doubled += !shown.emplace(NameOf(*object), object).second;
    }
    void Update(const DataRender& object, const UpdateResult& result)
    {
        // Health is the one field told apart, as in "update unit a health"; a change of other
        // fields gives just "update unit a".
        calls.push_back("update " + NameOf(object) + (result.IsChangeField("health") ? " health" : ""));
    }
    void Play(const DataRender& object, const EventMessage& message)
    {
        calls.push_back(::Format("event {0} {1}", message.Event, NameOf(object)));
    }
    void Destroy(const DataRender& object)
    {
        calls.push_back("destroy " + NameOf(object));
        // Erasing a name that is not there does nothing, so a destroy without a create shows up in
        // the lines only.
        shown.erase(NameOf(object));
    }
};

}
