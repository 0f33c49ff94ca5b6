#pragma once

#include <cstdint>

namespace Qel::MapData::Strategy {

// Whose side something is on.
class IdentityData
{
public:
    virtual ~IdentityData() = default;

    virtual int32_t GetIdentity() const = 0;
    // 0 is no group.
    virtual int32_t GetGroup() const = 0;
    virtual int32_t GetAccountId() const = 0;
};

}
