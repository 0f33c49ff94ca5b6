#pragma once

#include "game/records/schema/Schema.h"

// The entries of lists of conditions ("require") and costs ("consume"). Each names an amount by a relation
// and an id, and compares it with what the player has when the entry is decoded or refreshed.
namespace project::core::Corvane {

struct DataRelationInfo
{
    // An entry is met when its value reaches its number; a list, also a missing one, when all its entries
    // are.
    static bool CompareResult(const Json& entryOrList);
    // The "text" of the first entry that is not met, or null.
    static Json GetError(const Json& list);
};

struct CompareDataRelationInfo
{
    // The modes 0 to 4 of "compare" are ==, >, <, >= and <=. Any other is always met.
    static bool CompareResult(const Json& entryOrList);
    static Json GetError(const Json& list) { return DataRelationInfo::GetError(list); }
};

// Hooks for a record that has the lists "require" and "consume".
namespace Availability {

Json Conforms(const Json& record);
Json CanPay(const Json& record);
Json Satisfies(const Json& record);
// Conditions come before costs. Null when all is met.
Json FirstError(const Json& record);

}

// An amount that is only shown.
struct RelationTextInfo
{
    static const Schema& fields();
};

struct DataRelationBaseInfo
{
    static const Schema& fields();
};

// A cost.
struct DataRelationReachInfo : DataRelationInfo
{
    static const Schema& fields();
};

// A condition with formats for both outcomes.
struct CompareDataRelationReachInfo : CompareDataRelationInfo
{
    static const Schema& fields();
};

// A condition with only a message.
struct CompareDataRelationTextInfo : CompareDataRelationInfo
{
    static const Schema& fields();
};

}
