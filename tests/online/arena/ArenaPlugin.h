#pragma once

#include "framework/client/logic/channels/AreaConnect.h"
#include "game/objects/plugins/PagePlugin.h"
#include "tests/online/arena/Walker.h"

// What a game adds to the room plugins: its definitions, its objects and its buttons. With the scene
// parameter "area" it enters that area in place of a room. For tests it keeps two texts in the page's state:
// "things", one line for each object, and "heard".
class ArenaPlugin final : public Qel::PagePlugin, public Qel::Corvane::Logic::GameAreaListener
{
public:
    using PlayerPtr = Qel::Corvane::Logic::PlayerPtr;
    using StreamReader = Qel::Corvane::Logic::StreamReader;

    void OnInit(Qel::BaseGameSpace& gameSpace) override;
    void OnUpdate() override;
    void OnDestroy() override;
    using PagePlugin::OnDestroy;
    void OnInstance(int32_t index, uint8_t relation, const PlayerPtr& player, Vec3f position, bool isLocal,
                    Qel::Corvane::Logic::NetworkEsse* master, const Created& created) override;

    void OnEnterArea(Qel::Corvane::Logic::GameAreaType type, Vec3f position) override;
    void OnBroadcast(const PlayerPtr& player, uint8_t code, Vec3f position, StreamReader& reader) override;
    void OnTimeMove(int32_t startTime, int32_t endTime, StreamReader& reader,
                    std::span<const Vec3f> positions, int32_t index, Vec3f middlePosition) override;

    // None until it has its id.
    Walker* Own() const { return own && own->Esse() ? own.Get() : nullptr; }

private:
    void AnswerForDefinitions();
    void EnterArea(const std::string& name);
    void BindAreaButtons();
    void Hear(std::string_view text);

    std::vector<Qel::PoolRef<Walker>> things;
    Qel::PoolRef<Walker> own;
};
