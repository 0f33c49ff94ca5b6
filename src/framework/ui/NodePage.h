#pragma once

#include "engine/base/json/Json.h"

#include <string>

namespace Qel {

// The root page of a scene.
class NodePage
{
public:
    virtual ~NodePage() = default;

    // Registers the page's handlers; runs before anything is bound.
    virtual void OnInit() = 0;
    // For pages that the scene makes by name: the state they begin with, then their components.
    virtual Json InitState() { return Json::Object(); }
    virtual void InitComponents() {}
    virtual void OnDestroy() = 0;
};

// A part of a page with its own slice of the page state, which lives there under the key.
class NodeComponent
{
public:
    virtual ~NodeComponent() = default;

    virtual std::string GetKey() const = 0;
    virtual void OnInit() = 0;
    virtual void OnDestroy() = 0;
};

}
