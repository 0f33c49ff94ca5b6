#pragma once

#include "framework/shell/pool/ObjectService.h"
#include "game/objects/bases/BaseBody.h"
#include "game/objects/bases/ObjectLog.h"

namespace Qel::Corvane::Logic {
struct EventMessage;
}

namespace Qel {

struct ObjectInfo;

// A thing on the map that comes from the pool and goes back to it. ElementService places it.
class BaseElement : public BaseBody, public virtual Element
{
public:
    static const FieldTable& Fields();

    std::string key;
    bool show = true;
    // Seconds between Recovery and the return to the pool, if delayDestroy is set. The return clears that.
    float destroyTime = 0;
    bool delayDestroy = false;

    // For ElementService.
    void Init(int32_t slot);
    // Clears `exist` at once; the element goes back to the pool in a timed call. A second call does nothing.
    void Recovery() final;

    void Show() override;
    void Hide() override;
    bool IsShow() const { return show; }
    // Keeps a skin that is there already.
    void SetSkin(std::string_view skinName) { MakeSkin(skinName); }
    virtual void ClearSkin() { ReturnSkin(); }

    // Fills an empty field with a plugin from the pool, below the parent or this element.
    template <class T>
    void SetPlugin(Ref<T>& field, std::string_view pluginName, SceneObject* parent = nullptr)
    {
        if (field)
            return;
        field = ObjectService::single()->MakePlugin<T>(pluginName, parent ? parent : &Object());
        if (field)
            field->Object().SetActive(true);
    }
    template <class T>
    void ClearPlugin(Ref<T>& field)
    {
        if (T* plugin = std::exchange(field, nullptr).Get())
            ObjectService::single()->DestroyObj(&plugin->Object());
    }

    std::string GetName() const override { return Object().Name(); }
    float GetRadius() const override { return 0; }
    float GetHeight() const override { return 1; }
    void UpdateRotation(Quat rotation) override { Object().SetRotation(rotation); }
    virtual float GetMoveSpeed() const { return 0; }
    virtual float GetRotateSpeed() const { return 0; }
    virtual void OnMessage(const Corvane::Logic::EventMessage& /*message*/) {}

    // These write while `debug` is on, and as errors once the element was recovered.
    void Log(const std::string& text) final;
    template <class... Args>
    void Log(std::string_view text, std::string_view format, const Args&... arguments) const
    {
        if (debug || !exist)
            ObjectLog::Write(exist ? LogTools::Level::Info : LogTools::Level::Error, *this, text,
                             Format(format, arguments...));
    }
    // Always writes, as an error.
    template <class... Args>
    void DebugLog(std::string_view text, std::string_view format, const Args&... arguments) const
    {
        ObjectLog::Write(LogTools::Level::Error, *this, text, Format(format, arguments...));
    }

protected:
    virtual void InitInfo(const ObjectInfo& /*info*/, ObjectControl /*kind*/, SceneObject* /*master*/) {}
    virtual void FormatExtend(const Value& /*rows*/) {}
    virtual void InitEntity();
    virtual void OnInitEntity() {}
    virtual void OnInit() {}
    // While the element still exists.
    virtual void OnRecovery() {}
    // The two steps of the return to the pool, in this order.
    virtual void OnDestroyElement();
    virtual void OnDestroyEntity() { entity.Reset(); }

private:
    bool recovering = false;
};

}
