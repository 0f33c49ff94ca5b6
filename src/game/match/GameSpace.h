#pragma once

#include "game/battlefield/space/CoreGameSpace.h"

namespace Qel {

// Brings in every service of the local battlefield.
class TestPlugin final : public GamePlugin
{
public:
    ServiceList GetRequireService() const override;
};

}

// The game space of an offline battle; the template "Base/Match" holds one. StartMatch starts it.
class GameSpace : public CoreGameSpace
{
public:
    static const FieldTable& Fields();

protected:
    void OnInit() override;
};

// The same under a second name.
class PlayGameSpace final : public GameSpace
{
public:
    static const FieldTable& Fields();
};
