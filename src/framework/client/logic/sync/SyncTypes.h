#pragma once

#include <cstdint>

namespace Qel::Corvane::Logic {

// When the info stream of a networked object is sent.
enum class Synchronization : uint8_t
{
    Off,     // no info or data is sent or applied
    Precise, // whenever it has changed
    Simulate // only on forced ticks
};

// The state of its data slots.
enum class SyncStatus : uint8_t
{
    PreProcess, // it waits for them
    Process,    // it has seen calls that build on another version
    Success     // they are current and may be written
};

enum class AssignType : uint8_t
{
    Agent = 1,
    Observe
};

enum class ApplyType : uint8_t
{
    Owner = 1,
    Belong
};

enum class SyncMode : uint8_t
{
    Single,
    Area,
    Cluster
};

enum class ObserveStatus : uint8_t
{
    None,
    Process,
    Takeover
};

// The records that a networked object puts on its entity. The tags mark this client's roles.
struct SyncNetworkIdentity
{
    int64_t Id = 0;
    uint8_t Level = 0;
};
struct AgentExcuter
{
};
struct OwnExcuter
{
};
struct ObserveExcuter
{
    ObserveStatus observeStatus = ObserveStatus::None;
};

}
