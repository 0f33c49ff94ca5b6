#pragma once

#include "engine/base/json/Json.h"

// What records look up while they are decoded. Both stores last as long as the game runs. Main thread.
namespace project::core {

// The names of the relations that hold a whole record.
namespace RelationData {

inline constexpr std::string_view INFO = "info";               // the player's own UserInfo
inline constexpr std::string_view LEGION_INFO = "legion_info"; // the last LegionDetailInfo

}

namespace RecordStores {

// Relations hold the player's current amounts, such as "user", "prop" and "science". A relation that was
// never stored is missing; an entry that is not there is 0.
Json GetRelationData(std::string_view dataType);
Json GetRelationData(std::string_view dataType, std::string_view dataKey);
void SetRelationData(std::string_view dataType, const Json& relation);

// Static tables by name. The rows are shared with whoever looks them up; what is not there is missing.
Json GetRefererData(std::string_view dataType);
Json GetRefererData(std::string_view dataType, std::string_view dataKey);
void SetRefererData(std::string_view dataType, const Json& table);

// Puts back the relations that were replaced during its life, unless it was committed. They may nest.
class Transaction
{
public:
    Transaction();
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;

    void Commit() { isCommitted = true; }

private:
    size_t firstChange;
    bool isCommitted = false;
};

}

}
