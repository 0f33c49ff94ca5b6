/*
 * Gives tree tests a component that writes down its callbacks, and a fixture that owns the list
 * and clears the tree. The fixture points the component to its list before a test makes objects.
 */
#pragma once

#include "engine/base/Clock.h"
#include "engine/tree/ObjectTree.h"

#include <gmock/gmock.h>

// Tells each of its callbacks with the name of its object.
class Recorder : public Component
{
public:
    // Must point to a living list before the first callback, as Tell does not check it.
    static inline std::vector<std::string>* told = nullptr;

    void OnCreate() override { Tell("create"); }
    void OnEnable() override { Tell("enable"); }
    void OnDisable() override { Tell("disable"); }
    void OnStart() override { Tell("start"); }
    void OnUpdate() override { Tell("update"); }
    void OnLateUpdate() override { Tell("late"); }
    void OnImmediateGui() override { Tell("gui"); }
    void OnDestroy() override { Tell("destroy"); }

private:
    // Writes the object's name first, as in "a update".
    void Tell(const char* what) const { told->push_back(Object().Name() + " " + what); }
};

// Begins with an empty scene and leaves none behind.
class TreeTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Recorder::told = &told;
        Clock::SetStep(0.125);
    }
    void TearDown() override
    {
        // Asks for the roots anew each time, as destroying one changes the list. The callbacks
        // this causes still write to told, which outlives this method.
        while (!ObjectTree::Get().Roots().empty())
            ObjectTree::Get().Roots().front()->DestroyNow();
        ObjectTree::Get().EndFrame();
        Clock::SetStep(0);
    }

    std::vector<std::string> told;
};
