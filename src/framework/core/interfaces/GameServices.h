#pragma once

#include "engine/base/Ref.h"
#include "engine/tree/Endings.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <utility>

template <class T>
class Task;

// What drives the game: services and managers that the framework ticks, and the small receivers beside them.
namespace Qel {

class BasePage;

class GameService : public Referable
{
public:
    // Once, when a game space registers the service.
    virtual void OnInit() = 0;
    // Every late frame, after the plugins.
    virtual void OnUpdate() = 0;
    // When the game space ends; a fresh instance then takes the place of this one.
    virtual void OnDestroy() = 0;
};

// A service with one instance for each scene. It is made at its first use and ends with the scene, whether or
// not a game space has registered it, so don't keep it. Main thread only.
template <class Service>
class SceneService : public GameService
{
public:
    static std::shared_ptr<Service> single()
    {
        if (!current)
            Replace(std::make_shared<Service>());
        return current;
    }

    void OnDestroy() override { Replace(nullptr); }

protected:
    // The old instance is destroyed last, so its destructor sees the new one.
    static void Replace(std::shared_ptr<Service> next)
    {
        if (next)
            Endings::AtSceneEnd([] { Replace(nullptr); });
        current.swap(next);
    }

private:
    static inline std::shared_ptr<Service> current;
};

// Registered at the root object, which runs OnUpdate each frame in order of registration.
class GameManager
{
public:
    virtual ~GameManager() = default;

    virtual void OnInit() = 0;
    virtual Task<void> OnUpdate() = 0;
    virtual void OnDestroy() = 0;
    virtual void OnPage(BasePage* page) = 0;
};

class DefineLoadResource
{
public:
    virtual ~DefineLoadResource() = default;

    virtual void LoadResource(std::string_view name, std::span<const uint8_t> data) = 0;
};

class MobilePlayerControl
{
public:
    virtual ~MobilePlayerControl() = default;

    virtual void LeftRockerEnter() = 0;
    virtual void LeftRocker(float angle, float h, float v) = 0;
    virtual void LeftRockerExit() = 0;
    virtual void RightRockerEnter() = 0;
    virtual void RightRocker(float angle, float h, float v) = 0;
    virtual void RightRockerExit() = 0;
};

}
