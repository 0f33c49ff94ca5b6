#pragma once

#include "engine/base/Log.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"
#include "framework/core/messages/SelectKey.h"
#include "framework/ui/NodeReports.h"

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Qel {

// What a node binds from its data key.
enum class BindDataType : int32_t
{
    None = 0, // nothing: it passes the data on to its children
    String = 1,
    Float = 2,
    Bool = 3,
    Int = 4,
    Double = 5,
    List = 6,
    Object = 7,
    All = 8 // the whole data it received
};
std::span<const EnumName> NamesOf(BindDataType);

// For handing an element to a node: anything but an object becomes an empty one.
inline Json ObjectOrEmpty(const Json& value)
{
    return value.IsObject() ? value : Json::Object();
}

// The data-bound node, base of every widget. The page pushes its state into the root node; each node selects
// its own value by a dotted key and shows it through one typed hook, or passes the same document on to its
// children. What the user does comes back as keyed clicks, changes and events.
class NodeHelper : public Component
{
public:
    static const FieldTable& Fields();

    // Binds this node and its children. The data is the page state's own node, never a copy.
    virtual void SetData(const Json& object);
    // Feeds one value straight into the hook of its kind: for widgets that own sub-nodes.
    void SetValue(std::string_view text);
    template <class T>
        requires std::same_as<T, float> || std::same_as<T, bool> || std::same_as<T, int32_t> ||
                 std::same_as<T, double> || std::same_as<T, JsonArray>
    void SetValue(T value)
    {
        Trace("SetData: {1}", value);
        Prepare();
        BindData(value);
    }
    // Binds the node on that object with this node's data.
    void SetDataOf(::SceneObject* object);
    void SetChildData(const Json& object) { SetChildData(object, child); }
    void SetChildData(const Json& object, const std::vector<Ref<NodeHelper>>& nodes);
    // Binds the children again, not the node's own value.
    virtual void AutoRefresh();
    const Json& GetData() const { return data; }

    // Fixes the list of children: it is not searched for again.
    void SetChild(std::vector<Ref<NodeHelper>> nodes);
    void SetIndex(int32_t value)
    {
        Trace("SetIndex: {1}", value);
        index = value;
    }
    void SetKey(const std::string& value);

    // Passes the report callbacks on. Where this node has none, the target keeps its own.
    void BindEvent(NodeHelper* target);
    void OnReports(const std::shared_ptr<const NodeReports>& given);
    // Changes of list items, for the widget that owns them: (index, value).
    template <class F>
    void OnIndexChange(F handler)
    {
        indexChanges.Set(std::move(handler));
    }

    // Reports in the first form that applies and that the page uses.
    void Click();
    void Change(std::string_view text) { ReportChange(std::string(text)); }
    template <class T>
        requires std::same_as<T, float> || std::same_as<T, bool> || std::same_as<T, int32_t> ||
                 std::same_as<T, Json> || std::same_as<T, JsonArray>
    void Change(T value)
    {
        ReportChange(std::move(value));
    }
    void Emit(UIEvent event);

    void Log(const std::string& category, const std::string& value) const;
    virtual void ViewLog() const;

    bool debug = false;
    bool leaf = true;
    std::string eventKey;
    SelectKey dataKey;
    std::string childRefreshKey;
    float childRefreshTime = 0;
    Ref<NodeHelper> father;
    Ref<NodeHelper> root;
    bool withRoot = false;
    std::vector<Ref<NodeHelper>> child;
    int32_t index = -1;
    SelectKey setKey;
    std::string key;
    std::string clickData;
    Ref<::SceneObject> clickGame;
    bool allData = false;
    SelectKey clickDataKey;

protected:
    virtual BindDataType bindDataType() const { return BindDataType::None; }
    // Once, before the first data. Widgets that override it call it too.
    virtual void Init();
    // Runs Init if it has not run yet, for calls that may come before the first data.
    void Prepare();
    // What the node binds when it is given this: the page's state with "withRoot".
    const Json& DataFor(const Json& given) const { return withRoot && root ? root->data : given; }

    // The hooks: a widget overrides the one of its kind.
    virtual void BindText(std::string_view /*text*/) {}
    virtual void BindFloat(float /*value*/) {}
    virtual void BindBool(bool /*value*/) {}
    virtual void BindInt(int32_t /*value*/) {}
    virtual void BindDouble(double /*value*/) {}
    // The value is missing when the data is not an array.
    virtual void BindList(const Json& /*array*/) {}
    virtual void BindObject(const Json& /*object*/) {}

    Json data;

private:
    const std::string& ObjectName() const;
    // Logs what the node does, if its field "debug" is set.
    template <class... Args>
    void Trace(const char* pattern, const Args&... arguments) const
    {
        if (debug)
            ::Log::Info(std::string("{0} ") + pattern, ObjectName(), arguments...);
    }
    // The same for its reports, which have their own level in the log.
    template <class... Args>
    void TraceReport(std::string_view pattern, const Args&... arguments) const;

    void BindData(float value) { BindFloat(value); }
    void BindData(bool value) { BindBool(value); }
    void BindData(int32_t value) { BindInt(value); }
    void BindData(double value) { BindDouble(value); }
    void BindData(const JsonArray& value) { BindList(value); }

    void BindSelected(const Json& value);
    void BindChild(NodeHelper& node, const Json& object);
    void FindChildren(const ::SceneObject& object);
    template <class T>
    void ReportChange(T value);

    std::shared_ptr<const NodeReports> reports;
    HandlerSet<void(int32_t, std::string), void(int32_t, float), void(int32_t, bool), void(int32_t, int32_t),
               void(int32_t, Json), void(int32_t, JsonArray)>
        indexChanges;
    bool init = false;
    bool isMisfitTold = false;
};

}
