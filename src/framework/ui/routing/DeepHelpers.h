#pragma once

#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"

namespace Qel {

// Its children get the object at its data key, not the whole data.
class DeepHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Object; }
    void BindObject(const Json& object) override { SetChildData(object); }
};

// Its children get one member of that object.
class RelationGroupAttrHelper : public DeepHelper
{
public:
    static const FieldTable& Fields();

protected:
    void BindObject(const Json& object) override;

private:
    std::string attrKey;
};

// Base of the nodes that hand one value to another node.
class RoutingHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    // As the kind "dataType". None, Double and All hand nothing on.
    void HandOn(const Json& value);
    void ShowFound(bool found);

    BindDataType dataType = BindDataType::None;
    Ref<SceneObject> empty;
    Ref<SceneObject> item;

private:
    Ref<NodeHelper> helper;
    NeededSettings needed;
};

// Hands on the value at its data key.
class DeepDataHelper : public RoutingHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return dataType; }
    void BindText(std::string_view text) override { HandOn(text); }
    void BindInt(int32_t value) override { HandOn(value); }
    void BindBool(bool value) override { HandOn(value); }
    void BindFloat(float value) override { HandOn(value); }
    void BindObject(const Json& object) override { HandOn(object); }
    void BindList(const Json& array) override { HandOn(array); }
};

// Hands on one element of an array; with the kind None to its children.
class DeepIndexHelper : public RoutingHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::List; }
    void BindList(const Json& array) override;

private:
    SelectKey indexKey;
    int32_t customIndex = -1;
};

// Hands on the member of an object that the node's key names.
class DeepKeyHelper : public RoutingHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Object; }
    void BindText(std::string_view text) override { SetKey(std::string(text)); }
    void BindObject(const Json& object) override;
};

}
