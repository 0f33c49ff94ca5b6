#pragma once

#include "game/mapdata/wire/DynamicList.h"
#include "game/rules/props/Prop.h"

namespace Qel::MapData::Strategy {

// The values that an object's row declares; the row's key lists give their places.
class SyncProp final : public Prop
{
public:
    SyncProp() = default;
    explicit SyncProp(const Value& record);
    static void DefineField(FieldsDefine& fd);

    void UpdateExtend(std::string_view extend, const Corvane::Logic::UpdateExtendTotal& total,
                      UpdateResult& result) override;
    void CheckExtend(std::string_view extend, const Corvane::Logic::UpdateExtendTotal& total) const override;

    DynamicList Notice;
    DynamicList Define;

private:
    PropFields Fields() const override { return {}; }
};

}
