/*
 * Provides the small networked object on which synchronisation is tried out, and the listener that
 * creates it on request. ThingMaker builds a Thing and hands it to the created callback; InitSync
 * then ties the Thing to its network side, which later calls and ticks go through.
 */
#pragma once

#include "engine/tree/SceneObject.h"
#include "framework/client/logic/sync/Proxy.h"
#include "framework/client/logic/sync/SyncService.h"
#include "framework/client/logic/views/TransformView.h"

namespace Qel::Corvane::Logic {

// A networked object with a transform view, one data slot, and one remote call that adds to it.
class Thing : public Component, public InitSyncListener
{
public:
    static const MessageCache& Messages()
    {
        static const MessageCache table =
            MessageCache("Thing").Add({"Add", MessageExcuter::Agent}, &Thing::Add);
        return table;
    }

    void Add(int32_t number)
    {
        // When Message returns false, the body does not run on this client, so calls counts only
        // the runs that really happened here.
        if (!esse->Message("Add", {number}))
            return;
        calls++;
        esse->ChangeData(0, number);
    }

    void InitSync(NetworkEsse& networked) override
    {
        esse = networked.shared_from_this();
        esse->Sync(Synchronization::Precise, this, &Object());
        esse->SetRealtimeData({0});
        esse->AttachObservable(&spinner);
        Scripts::TransformWrap::Attach(*esse, {.TransformParam = Scripts::TransformParam::PositionAndRotation,
                                               .positionParam = Scripts::PositionParam::FixedSpeed,
                                               .positionSpeed = 50});
    }
    void InitData(StreamWriter& writer) override { writer.Serialize(0); }
    void OnDestroyed() override { Object().Destroy(); }

    // Turns the object by half a degree in each tick.
    struct Spinner : Referable, GameObservable
    {
        explicit Spinner(Thing& thing) : thing(thing) {}
        // Used purely as a tick: nothing is written, and Receive therefore reads nothing. With
        // ticks at 90 the object turns by 45 degrees in total and then rests.
        void Send(StreamWriter&, const MessageInfo&) override
        {
            if (ticks == 0)
                return;
            ticks--;
            thing.Object().SetRotation(thing.Object().Rotation() * AboutAxis(0.5f, {0, 1, 0}));
        }
        void Receive(StreamReader&, const MessageInfo&) override {}

        Thing& thing;
        int ticks = 0;
    };

    // Empty until InitSync has run, so Add must not be called before that.
    EssePtr esse;
    Spinner spinner{*this};
    int calls = 0;
};

// Makes a Thing for each networked object, and knows it by its template index.
class ThingMaker : public Referable, public virtual SyncListener
{
public:
    void OnInstance(int32_t index, uint8_t, const PlayerPtr&, Vec3f position, bool, NetworkEsse*,
                    const Created& created) override
    {
        Thing* thing = SceneObject::New("Thing")->Add<Thing>();
        thing->Object().SetPosition(position);
        // Stored before the callback, so the thing can already be found by its index while it is
        // being set up. A second object with the same index takes the place of the first in the
        // map.
        things[index] = thing;
        created(thing);
    }

    std::map<int32_t, Ref<Thing>> things;
};

}
