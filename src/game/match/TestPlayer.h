#pragma once

#include "engine/base/values/Value.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Qel::MapData::Strategy {
class Account;
class Build;
class Unit;
}

namespace Qel {

// A player of the local match.
struct TestPlayer
{
    // One award raises one level at most; the next one continues.
    void AddExp(int32_t amount);
    void Changed() const;

    // Rows as SortInfo and SelfInfo decode them.
    Value SortRow() const;
    Value InfoRow() const;

    // Also its identity, and the account number of its objects. The local player has 1.
    int32_t id = 0;
    std::string name;
    int32_t level = 0;
    // The last level is reached.
    bool max = false;
    int32_t exp = 0;
    // The progress within the level.
    float expRatio = 0;
    // The place in the ranking, from 0.
    int32_t sort = 0;
    int32_t score = 0;
    bool live = true;

    std::shared_ptr<MapData::Strategy::Account> account;
    // The one it started with, also after it was lost.
    std::shared_ptr<MapData::Strategy::Build> baseBuild;
    std::vector<std::shared_ptr<MapData::Strategy::Build>> buildList;
    std::vector<std::shared_ptr<MapData::Strategy::Unit>> unitList;
    // The experience at which each level ends.
    std::vector<int32_t> expList;
    // Called after every change.
    std::function<void()> update;
};

}
