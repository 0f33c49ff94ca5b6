/*
 * Keeps relations and tables by name for the lookups of Define, in one process-wide object.
 * Transactions log the relations that are replaced while one is open, and put them back unless
 * committed.
 */
#include "game/records/schema/RecordStores.h"

#include "engine/tree/ProcessWide.h"

#include <vector>

namespace project::core::RecordStores {

namespace {

struct Stores
{
    Json relations = Json::Object();
    Json tables = Json::Object();
    int32_t openTransactions = 0;
    std::vector<Json::Member> replaced; // during the open transactions, the oldest first
};

Stores& Current()
{
    return ProcessWide<Stores>::Get();
}

}

Json GetRelationData(std::string_view dataType)
{
    return Current().relations[dataType];
}

Json GetRelationData(std::string_view dataType, std::string_view dataKey)
{
    const Json entry = GetRelationData(dataType)[dataKey];
    return entry.IsNone() ? Json(0) : entry;
}

void SetRelationData(std::string_view dataType, const Json& relation)
{
    Stores& stores = Current();
    if (stores.openTransactions > 0)
        stores.replaced.emplace_back(dataType, stores.relations[dataType]);
    stores.relations.Set(dataType, relation);
}

Json GetRefererData(std::string_view dataType)
{
    return Current().tables[dataType];
}

Json GetRefererData(std::string_view dataType, std::string_view dataKey)
{
    return GetRefererData(dataType)[dataKey];
}

void SetRefererData(std::string_view dataType, const Json& table)
{
    // Tables are not logged, so a transaction does not bring back an old one.
    Current().tables.Set(dataType, table);
}

Transaction::Transaction() : firstChange(Current().replaced.size())
{
    Current().openTransactions++;
}

Transaction::~Transaction()
{
    Stores& stores = Current();
    // Newest first: a relation changed from A to B to C has logged A and B, and ends at A.
    for (; !isCommitted && stores.replaced.size() > firstChange; stores.replaced.pop_back())
        stores.relations.Set(stores.replaced.back().first, stores.replaced.back().second);
    // Entries of a committed inner transaction stay for the outer one, which may still undo them.
    if (--stores.openTransactions == 0)
        stores.replaced.clear();
}

}
