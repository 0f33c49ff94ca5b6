#pragma once

#include "game/objects/space/GamePlugin.h"

namespace Qel {

// For scenes without a battle: brings in engines, the pool and elements, with skill plans for shots and
// throws.
class OtherPlugin final : public GamePlugin
{
public:
    ServiceList GetRequireService() const override;
};

}
