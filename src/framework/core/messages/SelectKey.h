#pragma once

#include "engine/base/fields/FieldCodec.h"
#include "framework/core/messages/NodePath.h"

#include <string>
#include <vector>

namespace Qel {

// A path setting of a widget: where its value stands in the data it receives. Empty when it has no key, or
// when type or key is "-1". Type and key are not expected to change after the first use.
class SelectKey
{
public:
    SelectKey() = default;
    explicit SelectKey(std::string key) : key(std::move(key)) {}

    Json Get(const Json& object) const;
    bool IsEmpty() const;
    std::string ToString() const;

    std::string type;
    std::string key;

private:
    void Init() const;

    mutable std::vector<NodeStep> steps;
    mutable bool isEmpty = true;
    mutable bool init = false;
};

}

// Content writes "user.name", or {"type": ..., "key": ...}.
template <>
struct FieldCodec<Qel::SelectKey> : PlainFieldCodec<Qel::SelectKey>
{
};
