#pragma once

#include "engine/base/json/Json.h"
#include "game/battlefield/elements/CoreElement.h"

namespace Qel::MapData::Strategy {
class Item;
}

namespace Velkarn::Elements {

class BuildElement;

// An element that BigGameService files on its cell by a type and an id.
class DataElement : public CoreElement
{
public:
    static const FieldTable& Fields();

    Value id;
    Vec2i point;
    std::string type;

    Value GetId() const override { return id; }
    // When it is filed: the build on its cell, or none.
    virtual void SetBuild(BuildElement* /*build*/) {}
};

// Something to pick up.
class ItemElement : public DataElement
{
public:
    using Item = Qel::MapData::Strategy::Item;

    static const FieldTable& Fields();

    virtual void InitData(const std::shared_ptr<Item>& item);
    virtual void UpdateData(const std::shared_ptr<Item>& /*item*/, const UpdateResult& /*result*/) {}
};

// Shows a JSON object that is no record of the map.
class FreeElement : public DataElement
{
public:
    static const FieldTable& Fields();

    Json Data;
    // How often it was created.
    int32_t num = 0;

    virtual void InitData(const Json& obj) { Data = obj; }
    virtual void UpdateData(const Json& obj) { Data = obj; }
    virtual void Add() { num++; }
    void Clear() { num = 0; }
};

}
