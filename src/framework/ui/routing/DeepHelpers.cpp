/*
 * Narrows data on its way down a tree of nodes. The deep helpers give their children a part of the
 * object in place of the whole, while the routing helpers pick one value and send it to another
 * node through HandOn, converted to the kind in dataType. The index and key helpers also switch
 * two objects by whether there is something to pick.
 */
#include "framework/ui/routing/DeepHelpers.h"

namespace Qel {

const FieldTable& DeepHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<DeepHelper>("DeepHelper").Base<NodeHelper>();
    return table;
}

const FieldTable& RelationGroupAttrHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<RelationGroupAttrHelper>("RelationGroupAttrHelper")
                                        .Base<DeepHelper>()
                                        .Add("attrKey", &RelationGroupAttrHelper::attrKey, "The member");
    return table;
}

void RelationGroupAttrHelper::BindObject(const Json& object)
{
    SetChildData(ObjectOrEmpty(object[attrKey]));
}

const FieldTable& RoutingHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RoutingHelper>("RoutingHelper")
            .Base<NodeHelper>()
            .Add("dataType", &RoutingHelper::dataType, "The kind that the value is handed on as")
            .Add("helper", &RoutingHelper::helper, "The node that gets it");
    return table;
}

void RoutingHelper::HandOn(const Json& value)
{
    // The helper is looked up last, so a node whose kind hands nothing on is not asked for one.
    if (dataType == BindDataType::None || dataType == BindDataType::Double || dataType == BindDataType::All ||
        !needed.Get(*this, helper, "helper"))
        return;
    switch (dataType)
    {
    case BindDataType::String:
        return helper->SetValue(value.ToText());
    case BindDataType::Float:
        return helper->SetValue(value.ToFloat());
    case BindDataType::Bool:
        return helper->SetValue(value.ToBool());
    case BindDataType::Int:
        return helper->SetValue(value.ToInt());
    case BindDataType::List:
        // A value that is no array goes on as an empty one, so the receiver still gets a list.
        return helper->SetValue(JsonArray{value.IsArray() ? value : Json::Array()});
    default:
        return helper->SetData(ObjectOrEmpty(value));
    }
}

void RoutingHelper::ShowFound(bool found)
{
    SetActive(item, found);
    SetActive(empty, !found);
}

const FieldTable& DeepDataHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<DeepDataHelper>("DeepDataHelper").Base<RoutingHelper>();
    return table;
}

const FieldTable& DeepIndexHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DeepIndexHelper>("DeepIndexHelper")
            .Base<RoutingHelper>()
            .Add("empty", &DeepIndexHelper::empty, "There while there is no such element")
            .Add("item", &DeepIndexHelper::item, "There while there is one")
            .Add("indexKey", &DeepIndexHelper::indexKey, "Path of the position; else the node's index")
            .Add("customIndex", &DeepIndexHelper::customIndex, "A fixed position; -1 for none");
    return table;
}

void DeepIndexHelper::BindList(const Json& array)
{
    // The path is read from the node's whole data, not from the bound array, and its result
    // replaces the node's own index.
    if (!indexKey.IsEmpty())
        index = indexKey.Get(data).ToInt();
    // A fixed position wins, 0 included: with customIndex 2 and index 5 it is element 2, with
    // customIndex -1 it is element 5.
    const int32_t place = customIndex >= 0 ? customIndex : index;
    // A negative position leaves "item" and "empty" as they were.
    if (place < 0)
        return;
    const Json element = array[place];
    ShowFound(!element.IsNone());
    // The receiver is not told that the element is missing: it keeps its last value, and only the
    // switched objects show the difference.
    if (element.IsNone())
        return;
    if (dataType == BindDataType::None)
        SetChildData(ObjectOrEmpty(element));
    else
        HandOn(element);
}

const FieldTable& DeepKeyHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DeepKeyHelper>("DeepKeyHelper")
            .Base<RoutingHelper>()
            .Add("empty", &DeepKeyHelper::empty, "There while the node has no key")
            .Add("item", &DeepKeyHelper::item, "There while it has one");
    return table;
}

void DeepKeyHelper::BindObject(const Json& object)
{
    // This goes by the key, not by the member: a key that the object lacks still shows "item", and
    // what the lookup gives for it is handed on.
    ShowFound(!key.empty());
    if (!key.empty())
        HandOn(object[key]);
}

}
