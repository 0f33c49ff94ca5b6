#pragma once

#include "engine/tree/entities/EntitySystems.h"
#include "engine/view/motion/Tweens.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/ui/motion/AnimationData.h"
#include "tests/framework/ui/WidgetTest.h"

#include <deque>

namespace Qel {

// A page of widgets in a running program, whose frames last an eighth of a second.
class RunningWidgets : public WidgetTest
{
protected:
    static constexpr int32_t startTime = 1'700'000'000;

    RunningWidgets()
    {
        Clock::SetStep(0.125, int64_t(startTime) * 1000);
        Frame::Start();
        RunFrame();
    }
    ~RunningWidgets() override { Frame::Finish(); }

    static void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
            RunFrame();
    }
    void Set(const std::string& key, Json value)
    {
        page.state.Set(key, std::move(value));
        page.RefreshUI();
        page.Update();
    }
    // Counts the reports of an event.
    const int& Count(const std::string& key, UIEvent event)
    {
        int& count = counts.emplace_back();
        page.OnEvent(key, event, [&count] { count++; });
        return count;
    }
    // Of the labels that are on screen.
    static std::string Texts(const SceneObject* object)
    {
        std::string texts;
        for (const Label* label : object->FindBelow<Label>())
            if (label->Object().IsActiveInHierarchy())
                texts += label->GetText() + "|";
        return texts;
    }
    static size_t ObjectsBelow(const SceneObject* object)
    {
        size_t count = 1 + object->Components().size();
        for (size_t i = 0; i < object->ChildCount(); i++)
            count += ObjectsBelow(object->Child(i));
        return count;
    }
    static size_t TweenEntities() { return EntitySystems::World()->Query<AnimationData>().Count(); }

private:
    std::deque<int> counts;
    Connection tweens = Frame::At(Frame::Step::Tweens, Tweens::Update);
    Connection refresh = Frame::At(Frame::Step::Input, [this] { page.Update(); });
};

}
