/*
 * Moves data down a tree of nodes and carries what the user does back to the page. SetData
 * prepares the node once, keeps the data, selects values by key and then either calls the hook of
 * the node's kind or binds the children with the same data. Init finds the children and hands them
 * the key and the reports; BindChild sets index, root and father before a child gets its data.
 * Click, ReportChange and Emit go the other way, through the NodeReports the nodes share, and
 * choose a form by the key, click data and index. Without an event key or reports the page hears
 * nothing.
 */
#include "framework/ui/NodeHelper.h"

#include "engine/base/Log.h"
#include "engine/tree/CallGuarded.h"
#include "engine/tree/SceneObject.h"
#include "framework/core/LogTools.h"

#include <exception>

namespace Qel {

std::span<const EnumName> NamesOf(BindDataType)
{
    // Static, because the returned span only points at the table. The numbers have to follow
    // BindDataType in the header.
    static constexpr EnumName names[] = {{0, "None"},   {1, "String"}, {2, "Float"},  {3, "Bool"}, {4, "Int"},
                                         {5, "Double"}, {6, "List"},   {7, "Object"}, {8, "All"}};
    return names;
}

namespace {

// Decides only whether BindSelected logs a misfit; the hook is called either way. A missing value
// fits every kind. Bool takes anything, while text and numbers refuse arrays and objects.
bool Fits(BindDataType type, const Json& value)
{
    switch (type)
    {
    case BindDataType::List:
        return value.IsNone() || value.IsArray();
    case BindDataType::Object:
        return value.IsNone() || value.IsObject();
    case BindDataType::None:
    case BindDataType::Bool:
    case BindDataType::All:
        return true;
    default:
        return !value.IsArray() && !value.IsObject();
    }
}

// In the log.
template <class T>
constexpr std::string_view changeName = "str";
template <>
constexpr std::string_view changeName<float> = "float";
template <>
constexpr std::string_view changeName<bool> = "bool";
template <>
constexpr std::string_view changeName<int32_t> = "int";
template <>
constexpr std::string_view changeName<Json> = "obj";
template <>
constexpr std::string_view changeName<JsonArray> = "arr";

template <class T>
const T& Shown(const T& value)
{
    return value;
}
// Chosen over the template for scene objects, so that Click logs the object's name while the
// handler still gets the object itself.
const std::string& Shown(const Ref<::SceneObject>& object)
{
    return object->Name();
}

}

const FieldTable& NodeHelper::Fields()
{
    // Built at the first call and shared by all nodes. The members father and root are left out,
    // since they are set while binding.
    static const FieldTable table =
        FieldTable::Of<NodeHelper>("NodeHelper")
            .Add("debug", &NodeHelper::debug, "Write each step of binding and reporting to the log")
            .Add("leaf", &NodeHelper::leaf, "False: find the child nodes in the tree below")
            .Add("eventKey", &NodeHelper::eventKey,
                 "Key of all reports; without one the node reports nothing")
            .Add("dataKey", &NodeHelper::dataKey, "Path of the node's value in the data")
            .Add("childRefreshKey", &NodeHelper::childRefreshKey,
                 "Key that refreshes what is below this node")
            .Add("childRefreshTime", &NodeHelper::childRefreshTime, "Seconds between refreshes by itself")
            .Add("withRoot", &NodeHelper::withRoot, "Bind the whole page state instead of the data received")
            .Add("child", &NodeHelper::child, "The child nodes, in order")
            .Add("index", &NodeHelper::index, "Place in a list; -1 for none")
            .Add("setKey", &NodeHelper::setKey, "Path whose value becomes the node's key")
            .Add("key", &NodeHelper::key, "The node's key, reported with clicks and events")
            .Add("clickData", &NodeHelper::clickData, "Text reported with a click")
            .Add("clickGame", &NodeHelper::clickGame, "Object reported with a click")
            .Add("allData", &NodeHelper::allData, "Report the whole data with a click")
            .Add("clickDataKey", &NodeHelper::clickDataKey, "Path whose value becomes the click data");
    return table;
}

const std::string& NodeHelper::ObjectName() const
{
    return Object().Name();
}

template <class... Args>
void NodeHelper::TraceReport(std::string_view pattern, const Args&... arguments) const
{
    if (debug)
        LogTools::Log("{0} " + std::string(pattern), ObjectName(), arguments...);
}

void NodeHelper::Prepare()
{
    if (!init)
        Init();
}

// The flag is set at the end of this body, so an override that does not call it would leave
// Prepare running Init again at every SetData.
void NodeHelper::Init()
{
    if (!leaf)
    {
        // The search replaces whatever the list held. SetChild sets leaf to true and thereby keeps
        // its list out of this branch.
        child.clear();
        FindChildren(Object());
        Trace("GetChild: {1}", child.size());
        for (const Ref<NodeHelper>& node : child)
            Trace("child: {1}", node->Object().Name());
    }
    if (childRefreshTime > 0)
        CallRepeating("AutoRefresh", childRefreshTime, childRefreshTime, [this] { AutoRefresh(); });
    for (const Ref<NodeHelper>& node : child)
        if (node)
        {
            if (!key.empty())
                node->SetKey(key);
            BindEvent(node.Get());
        }
    init = true;
}

// The nearest nodes below: what lies under another node is its own affair.
void NodeHelper::FindChildren(const ::SceneObject& object)
{
    for (size_t i = 0; i < object.ChildCount(); i++)
    {
        const ::SceneObject& below = *object.Child(i);
        const std::vector<NodeHelper*> nodes = below.FindAll<NodeHelper>();
        if (nodes.empty())
            FindChildren(below);
        child.insert(child.end(), nodes.begin(), nodes.end());
    }
}

void NodeHelper::SetData(const Json& object)
{
    // Trace tests the flag as well, but by then the key would already have been turned into text.
    if (debug)
        Trace("SetData: {1} {2}", dataKey.ToString(), object);
    Prepare();
    // With "withRoot" this is the root's data, so BindChild has to set the root before it calls
    // SetData. The new key is in place before the hook runs; the click data is read only after it.
    data = DataFor(object);
    if (!setKey.IsEmpty())
        key = setKey.Get(data).ToText();
    if (!dataKey.IsEmpty())
        BindSelected(dataKey.Get(data));
    if (!clickDataKey.IsEmpty())
        clickData = clickDataKey.Get(data).ToText();
    if (bindDataType() == BindDataType::All)
        BindObject(data);
    // Only a node of kind None passes its data on from here, and it passes all of it, even if it
    // has a data key. Other kinds leave their children to the widget.
    if (bindDataType() == BindDataType::None)
        SetChildData(data);
}

void NodeHelper::BindSelected(const Json& value)
{
    Trace("GetData: {1}", value);
    // Once, not at every refresh.
    const bool fits = Fits(bindDataType(), value);
    if (!fits && !isMisfitTold)
        ::Log::Error("{0}: \"{1}\" does not hold the kind {2}", Object().Name(), dataKey.key, bindDataType());
    isMisfitTold = !fits;
    switch (bindDataType())
    {
    case BindDataType::String:
        return value.IsText() ? BindText(value.TextView()) : BindText(value.ToText());
    case BindDataType::Float:
        return BindFloat(value.ToFloat());
    case BindDataType::Bool:
        return BindBool(value.ToBool());
    case BindDataType::Int:
        return BindInt(value.ToInt());
    case BindDataType::Double:
        return BindDouble(value.ToNumber());
    case BindDataType::List:
        // Three cases: a missing value becomes an empty array, an array goes through, and anything
        // else, such as the number 5, reaches the hook as a missing value. Object below works
        // alike.
        return BindList(value.IsNone() ? Json::Array() : value.IsArray() ? value : Json());
    case BindDataType::Object:
        return BindObject(value.IsNone() ? Json::Object() : value.IsObject() ? value : Json());
    case BindDataType::None:
    case BindDataType::All:
        return;
    }
}

// Leaves the node's data, key and click data as they were, and calls the text hook whatever the
// node's kind is.
void NodeHelper::SetValue(std::string_view text)
{
    Trace("SetData: {1}", text);
    Prepare();
    BindText(text);
}

void NodeHelper::SetDataOf(::SceneObject* object)
{
    // A null object, or one on which no node is found, is passed over. Unlike BindChild this sets
    // neither father nor index.
    if (NodeHelper* node = object ? object->Find<NodeHelper>() : nullptr)
    {
        node->root = root ? root : Ref<NodeHelper>(this);
        node->SetData(data);
    }
}

void NodeHelper::SetChildData(const Json& object, const std::vector<Ref<NodeHelper>>& nodes)
{
    Trace("SetChildData: {1} {2} {3}", object, index, key);
    // By index: binding a child may change the list.
    for (size_t i = 0; i < nodes.size(); i++)
        if (NodeHelper* node = nodes[i].Get())
            BindChild(*node, object);
}

void NodeHelper::BindChild(NodeHelper& node, const Json& object)
{
    // A standard exception from one child ends here, so the siblings after it are still bound.
    try
    {
        if (debug)
            ::Log::NotAnError(node.Object().Name());
        // An item's index goes down to the nodes below it, so that a button deep in the third item
        // reports 2. A node outside a list has -1 and leaves the child's index alone.
        if (index >= 0)
            node.SetIndex(index);
        // The topmost node has no root and names itself. For R above A above B, both A and B get R
        // as root, while B's father is A.
        node.root = root ? root : Ref<NodeHelper>(this);
        node.father = this;
        if (node.debug)
        {
            node.Trace("SetRoot: {1}", node.root->Object().Name());
            node.Trace("SetFather: {1}", Object().Name());
        }
        node.SetData(object);
    }
    catch (const std::exception& error)
    {
        ::Log::Error(error.what());
        Log("ERROR",
            Format("{0}-{1}-{2}-{3}", node.Object().Name(), Object().Name(), dataKey.ToString(), eventKey));
    }
}

void NodeHelper::AutoRefresh()
{
    // The timer or the page may call this before any data has come.
    if (!data.IsNone())
        SetChildData(data);
}

void NodeHelper::SetChild(std::vector<Ref<NodeHelper>> nodes)
{
    child = std::move(nodes);
    leaf = true;
}

void NodeHelper::SetKey(const std::string& value)
{
    Trace("SetKey: {1}", value);
    // The first key stays: a node with a key of its own does not take its parent's. The path in
    // setKey does overwrite it, in SetData.
    if (key.empty())
        key = value;
}

void NodeHelper::BindEvent(NodeHelper* target)
{
    Trace("BindEvent: {1}", target->Object().Name());
    // Items of lists are no children of their list, so this is where they learn the root.
    target->root = root ? root : Ref<NodeHelper>(this);
    if (reports)
        target->OnReports(reports);
}

void NodeHelper::OnReports(const std::shared_ptr<const NodeReports>& given)
{
    // Taken before the assignment below, since it tells whether the children still have to be
    // given their reports.
    const bool isFirst = !reports;
    if (!reports || reports == given)
        reports = given;
    else
    {
        // Merged into a copy, because other nodes may hold the same reports and must not gain
        // these handlers.
        auto merged = std::make_shared<NodeReports>(*reports);
        merged->Merge(*given);
        reports = std::move(merged);
    }
    if (!childRefreshKey.empty() && reports->registerRefresh)
        reports->registerRefresh(childRefreshKey, UntilDestroyed([this] { AutoRefresh(); }));
    // It was given a value before its page was there.
    if (isFirst && init)
        for (const Ref<NodeHelper>& node : child)
            if (node)
                BindEvent(node.Get());
}

void NodeHelper::Click()
{
    TraceReport("Click {1} {2} {3}", eventKey, clickData, key);
    if (eventKey.empty() || !reports)
        return;
    // Tries one form and tells whether the page uses it. The test looks at the argument types, not
    // at the event key, so a form in use ends the search even if no handler matches this key. With
    // key "a", no click data and index 2, the order is key and index, key alone, index alone, then
    // the event key alone.
    const auto report = [this](const char* form, const auto&... details) {
        if (!reports->clicks.Has<std::string, std::decay_t<decltype(details)>...>())
            return false;
        TraceReport(form, eventKey, Shown(details)...);
        CallGuarded("click", *this, [&](Component&) { reports->clicks.Call(eventKey, details...); });
        return true;
    };
    const bool hasKey = !key.empty();
    const bool hasData = !clickData.empty();
    (clickGame && report("Click Game: {1} {2}", clickGame)) ||
        (allData && report("Click Obj: {1} {2}", data)) ||
        (hasKey && hasData && report("Click Data Key: {1} {2} {3}", key, clickData)) ||
        (hasKey && index >= 0 && report("Click Index Key: {1} {2} {3}", key, index)) ||
        (hasKey && report("Click Key: {1} {2}", key)) ||
        (hasData && report("Click Data: {1} {2}", clickData)) ||
        (index >= 0 && report("Click Index: {1} {2}", index)) || report("Click: {1}");
}

template <class T>
void NodeHelper::ReportChange(T value)
{
    // The value takes place {1} in the first line. Once a handler has taken the change, the event
    // key or index stands there and the value moves to the end.
    const std::string change = "Change " + std::string(changeName<T>) + ": {1}";
    TraceReport(change, value);
    CallGuarded("change", *this, [&](Component&) {
        if (!eventKey.empty() && reports)
        {
            if (index == -1 && reports->changes.Call(eventKey, value))
                TraceReport(change + " {2}", eventKey, value);
            else if (index != -1 && reports->changes.Call(eventKey, index, value))
                TraceReport(change + " {2} {3}", eventKey, index, value);
        }
        // The owner of the list is told after the page, and also without an event key. With index
        // 2 and value true the page gets (eventKey, 2, true), then the owner (2, true).
        if (index >= 0 && indexChanges.Call(index, value))
            TraceReport(change + " {2}", index, value);
    });
}

// The body is in this source file while the header's Change calls it, so a new value type needs a
// line here, or it will not link. It also needs its forms in NodeReports and indexChanges.
template void NodeHelper::ReportChange(std::string);
template void NodeHelper::ReportChange(float);
template void NodeHelper::ReportChange(bool);
template void NodeHelper::ReportChange(int32_t);
template void NodeHelper::ReportChange(Json);
template void NodeHelper::ReportChange(JsonArray);

void NodeHelper::Emit(UIEvent event)
{
    Trace("Emit: {1} {2}", event, index);
    if (eventKey.empty() || !reports)
        return;
    CallGuarded("event", *this, [&](Component&) {
        // One form only, with the key before the index: key "a" and index 3 report "a" and drop
        // the 3. Unlike Click, there is no falling back to another form.
        if (!key.empty())
            reports->events.Call(eventKey, event, key);
        else if (index >= 0)
            reports->events.Call(eventKey, event, index);
        else
            reports->events.Call(eventKey, event);
    });
}

void NodeHelper::Log(const std::string& category, const std::string& value) const
{
    // Calling an empty std::function throws, hence the second test.
    if (reports && reports->log)
        reports->log("UI", category, value);
    LogTools::Log("{0} {1} {2}", "UI", category, value);
}

void NodeHelper::ViewLog() const
{
    // Empty values are left out, so only what is set on the node shows up.
    const auto log = [this](const std::string& category, const std::string& value) {
        if (!value.empty())
            Log(category, value);
    };
    const auto path = [](const SelectKey& select) {
        return select.IsEmpty() ? std::string() : select.ToString();
    };
    log("init", init ? "True" : "False");
    log("eventKey", eventKey);
    log("refreshKey", childRefreshKey);
    log("dataKey", path(dataKey));
    log("dataKey", path(clickDataKey));
    if (data.IsNone())
        return;
    log("allData", data.MaskedText());
    if (index >= 0)
        log("index", Format("{0}", index));
    log("key", key);
    if (!dataKey.IsEmpty())
        log("data", dataKey.Get(data).MaskedText());
    if (!clickDataKey.IsEmpty())
        log("clickData", clickDataKey.Get(data).MaskedText());
}

}
