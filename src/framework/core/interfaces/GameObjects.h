#pragma once

#include "engine/base/maths/Transforms.h"
#include "engine/base/values/Value.h"
#include "framework/core/interfaces/ObjectKinds.h"

#include <cstdint>
#include <string>

class SceneObject;
struct Entity;

namespace Qel::Corvane::Logic {
class NetworkEsse;
}

// What the framework asks of game objects. The game implements these; one object is several of them at once,
// hence the virtual bases, and casts between them are dynamic_cast.
namespace Qel {

class AttrManager;
class Buff;
class Change;
class Skill;
class Skin;
class CastSkin;
class Cast;

class CoreObject
{
public:
    virtual ~CoreObject() = default;

    // Driven by the computer.
    virtual bool IsAuto() const = 0;
    // False once it went back to its pool or was destroyed.
    virtual bool IsExist() const = 0;
    virtual int32_t GetIndex() const = 0;
    virtual Value GetId() const = 0;
    virtual Entity GetEntity() const = 0;
    virtual std::string GetName() const = 0;
};

// Set moves the simulated object, Update its presentation.
class EngineObject : public virtual CoreObject
{
public:
    virtual float GetRadius() const = 0;
    virtual float GetHeight() const = 0;
    virtual Vec3f GetPosition() const = 0;
    virtual Quat GetRotation() const = 0;
    virtual void SetPosition(Vec3f position) = 0;
    virtual void SetRotation(Quat rotation) = 0;
    virtual void UpdatePosition(Vec3f position) = 0;
    virtual void UpdateRotation(Quat rotation) = 0;
    virtual SceneObject* GetSceneObject() const = 0;
};

// The attribute vector of one object. A position that it does not have reads 0 and stores nothing.
class ObjectAttrInf
{
public:
    virtual ~ObjectAttrInf() = default;

    virtual int32_t GetWithId(int32_t id) const = 0;
    virtual void SetWithId(int32_t id, int32_t value) = 0;
    virtual int32_t GetWithIndex(int32_t index) const = 0;
    virtual void SetWithIndex(int32_t index, int32_t value) = 0;
    virtual const AttrManager& Manager() const = 0;
};

class AttrObject
{
public:
    virtual ~AttrObject() = default;

    virtual ObjectAttrInf* GetAttr() const = 0;
};

class DataObject : public virtual CoreObject, public virtual AttrObject
{
public:
    virtual bool IsEnemy(const DataObject* other) const = 0;
    virtual bool IsPartner(const DataObject* other) const = 0;
    // The side it is on.
    virtual int32_t GetIdentity() const = 0;
};

class RealObject : public virtual EngineObject
{
public:
    virtual bool IsDebug() const = 0;
    // None for plain elements.
    virtual DataObject* GetData() const = 0;
    // Members of a squad, 1 for a single body; and how many of them live.
    virtual int32_t GetTotal() const = 0;
    virtual int32_t GetNumber() const = 0;
    virtual Skin* GetObject() const = 0;
    virtual Skin* GetObject(int32_t member) const = 0;
};

class SyncObject
{
public:
    virtual ~SyncObject() = default;

    virtual Corvane::Logic::NetworkEsse* GetSync() const = 0;
};

class Element : public virtual RealObject
{
public:
    // Back to the pool.
    virtual void Recovery() = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void Log(const std::string& key) = 0;
};

class Control : public virtual DataObject, public virtual SyncObject, public virtual RealObject
{
public:
    // None for a free control.
    virtual Control* GetMaster() const = 0;
    virtual bool IsPlayer() const = 0;
    virtual void OnReady() = 0;
    virtual void OnFinish() = 0;
    virtual void OnMessage(Control* other, uint8_t type, uint8_t category, int32_t value) = 0;
};

class Move : public virtual RealObject
{
public:
    virtual float GetMoveSpeed() const = 0;
    virtual float GetRotateSpeed() const = 0;
    virtual void OnMoveStart() = 0;
    virtual void OnMoveStop() = 0;
    virtual float GetKeepRadius() const = 0;
};

class Life : public virtual RealObject
{
public:
    virtual bool IsLive() const = 0;
    virtual void Birth() = 0;
    virtual void Die() = 0;
    virtual SceneObject* GetHit(Cast* cast) = 0;
    virtual SceneObject* GetHit(int32_t member, Cast* cast) = 0;
    virtual void OnSkill(DataObject* from, const Skill& skill, float power, int32_t time) = 0;
    virtual void OnBuff(DataObject* from, const Buff& buff, int32_t time) = 0;
    virtual void OnMove(DataObject* from, const Skill& skill, Vec3f position) = 0;
    // A change is only lent: it goes back to its pool after the call.
    virtual void OnChange(DataObject* from, Change& change) = 0;
    virtual void OnChange(Change& change) = 0;
    virtual void SignChange(Cast* cast, const Skill& skill, int32_t i) = 0;
};

class Cast : public virtual RealObject
{
public:
    virtual float GetCastTime(const Skill& skill) const = 0;
    virtual float GetCoolTime(const Skill& skill) const = 0;
    virtual float GetCastRadius() const = 0;
    // Whether the caster can pay for the skill now.
    virtual bool OnInspect(const Skill& skill, int32_t time) = 0;
    virtual void OnConsume(const Skill& skill, int32_t time) = 0;
    virtual void OnHit(const Skill& skill, int32_t time) = 0;
    virtual void OnChange(Change& change) = 0;
    virtual bool OnCheckChange(Change& change) = 0;
    virtual CastSkin* GetCastObject() const = 0;
    virtual CastSkin* GetCastObject(int32_t member) const = 0;
};

class Skin
{
public:
    virtual ~Skin() = default;

    virtual float GetRadius() const = 0;
    virtual float GetHeight() const = 0;
    virtual void SetRotation(Quat rotation) = 0;
    virtual void SetPosition(Vec3f position) = 0;
    virtual Quat GetRotation() const = 0;
    virtual Vec3f GetPosition() const = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual std::string GetKey() const = 0;
    virtual SceneObject* GetSceneObject() const = 0;
};

class CastSkin : public virtual Skin
{
public:
    virtual void LookAt(Vec3f position) = 0;
    virtual void SetAngle(float angle) = 0;
    virtual SceneObject* GetOrigin(const Skill& skill) const = 0;
};

class LifeSkin : public virtual Skin
{
};

class SelectObject
{
public:
    virtual ~SelectObject() = default;

    virtual void Select() = 0;
    virtual void Cancel() = 0;
};

class SignObject
{
public:
    virtual ~SignObject() = default;

    virtual void Open() = 0;
    virtual void Close() = 0;
};

class Logic
{
public:
    virtual ~Logic() = default;

    virtual bool IsActive() const = 0;
    virtual int32_t GetIndex() const = 0;
};

class ElementLogic
{
public:
    virtual ~ElementLogic() = default;

    virtual void Init(Logic* logic) = 0;
    virtual void Destroy() = 0;
};

}
