/*
 * Scene objects and players travel as ids, not as content: the writer packs an id, and the reader
 * looks it up in its own registry or player factory. What the reader does not know comes back as
 * null.
 */
#include "engine/tree/SceneObject.h"
#include "framework/client/logic/streams/Packed.h"
#include "framework/client/logic/sync/SyncService.h"

// The codecs that ask the sync service.
namespace Qel::Corvane::Logic {

namespace {

class SceneObjectFormatter final : public SerializeFormatter<Ref<SceneObject>>
{
    Value Serialize(const Ref<SceneObject>& object) const override
    {
        // Find sees registered objects only. One that still waits for its id is written as 0, like
        // a null, and is read back as null.
        const EssePtr esse = SyncService::Find(object.Get());
        return Packed::Write(esse ? esse->Id() : 0);
    }
    Ref<SceneObject> Deserialize(const Value& bytes) const override
    {
        const EssePtr esse =
            bytes.IsNil() ? nullptr : SyncService::Get(FromStream<uint32_t>(Packed::Read(bytes)));
        return esse ? esse->GetSceneObject() : nullptr;
    }
};

class PlayerFormatter final : public SerializeFormatter<PlayerPtr>
{
    Value Serialize(const PlayerPtr& player) const override
    {
        // A missing player is written as nil, not as an id, and Deserialize checks for that before
        // it unpacks.
        return player ? Packed::Write(player->UserId()) : Value();
    }
    PlayerPtr Deserialize(const Value& bytes) const override
    {
        return bytes.IsNil() ? nullptr : SyncService::GetPlayer(Packed::Read(bytes).ToText());
    }
};

}

const SerializeFormatter<Ref<SceneObject>>& SceneObjectSerializeFormatter()
{
    static const SceneObjectFormatter formatter;
    return formatter;
}

const SerializeFormatter<PlayerPtr>& PlayerSerializeFormatter()
{
    static const PlayerFormatter formatter;
    return formatter;
}

}
