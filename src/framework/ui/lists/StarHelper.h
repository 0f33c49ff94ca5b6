#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// The scale of what the stars stand for.
enum class StarType : int32_t
{
    None = 0,
    Three = 1,
    Five = 2,
    Ten = 3,
    Hundred = 4
};
std::span<const EnumName> NamesOf(StarType);

// Lights as many of its children as its value is worth.
class StarHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void SetData(const Json& object) override;

protected:
    BindDataType bindDataType() const override { return BindDataType::Int; }
    void BindInt(int32_t value) override;

private:
    StarType type = StarType::None;
    SelectKey starKey;

    int32_t star = -1;
};

}
