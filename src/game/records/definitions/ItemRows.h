/*
 * Declares structs without data members: each one only gives a scope to the static function that
 * returns its row's schema.
 */
#pragma once

#include "game/records/schema/Schema.h"

// Props, which are used up, and equipment.
namespace project::core::Corvane {

struct PropInfo
{
    static const Schema& fields();
};

struct ShopPropInfo
{
    static const Schema& fields();
};

struct EquipLevelInfo
{
    static const Schema& fields();
};

struct EquipInfo
{
    static const Schema& fields();
};

struct EquipFeatInfo
{
    static const Schema& fields();
};

}
