#pragma once

#include "game/rules/props/Prop.h"

// The groups that say who an object is.
namespace Qel::MapData::Strategy {

// Of an account or a legion.
class OpenProp final : public Prop
{
public:
    OpenProp() = default;
    explicit OpenProp(const Value& record) { Read(record, 2); }
    static void DefineField(FieldsDefine& fd);

    void UpdateExtend(std::string_view, const Corvane::Logic::UpdateExtendTotal&, UpdateResult&) override {}

    int32_t Id = 0;
    std::string Open;

private:
    PropFields Fields() const override;
};

// What the three groups below share.
class OwnerProp : public Prop
{
public:
    static void DefineField(FieldsDefine& fd);

    std::string Name;
    // The ids of its owners.
    int32_t Account = 0;
    int32_t Legion = 0;
};

template <class IdType>
class OwnedIdProp final : public OwnerProp
{
public:
    OwnedIdProp() = default;
    explicit OwnedIdProp(const Value& record) { Read(record, 4); }

    IdType Id{};

private:
    PropFields Fields() const override;
};

using NoProp = OwnedIdProp<int32_t>;
// Of a unit or an area.
using IdProp = OwnedIdProp<std::string>;
// Of a build, an item or a node, which are named by their cell.
using NodeProp = OwnedIdProp<Vec2i>;

extern template class OwnedIdProp<int32_t>;
extern template class OwnedIdProp<std::string>;
extern template class OwnedIdProp<Vec2i>;

}
