#pragma once

#include "game/records/schema/Schema.h"

// The boards of offers to exchange goods.
namespace project::core::Corvane {

struct OrderInfo
{
    static const Schema& fields();
};

struct UserOrderWrap
{
    static const Schema& fields();
};

struct LegionOrderWrap
{
    static const Schema& fields();
};

}
