#pragma once

#include "game/mapdata/builders/StandardExecutor.h"
#include "game/rules/orders/StrategyQuery.h"

namespace Qel::MapData::Strategy {

// What the rules send their results through: the builders, and a player's commands.
class RulesExecutor : public StandardExecutor
{
public:
    StrategyQuery& Query() { return query; }

private:
    StrategyQuery query{*this};
};

}
