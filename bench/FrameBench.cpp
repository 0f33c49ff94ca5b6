#include "engine/tree/Frame.h"
#include "engine/tree/ObjectTree.h"

#include <benchmark/benchmark.h>

// A frame of many objects that move, beside the same virtual calls over a plain list.
namespace {

constexpr int count = 5'000;

class Walker : public Component
{
public:
    void OnUpdate() override { place += Vec3f{0.25f, 0, 0.5f}; }

    Vec3f place;
};

// As many more, each turned off or without a callback, must cost nothing.
class Idle : public Component
{
};

void InFrame(benchmark::State& state)
{
    for (int i = 0; i < count; i++)
    {
        SceneObject* object = SceneObject::New("unit");
        object->Add<Walker>();
        object->Add<Idle>();
        SceneObject* hidden = SceneObject::New("hidden", object);
        hidden->Add<Walker>();
        hidden->SetActive(false);
    }
    for (auto _ : state)
        Frame::Run();
    ObjectTree::Get().EndScene();
}

void InPlainList(benchmark::State& state)
{
    std::vector<std::unique_ptr<Component>> components;
    for (int i = 0; i < count; i++)
        components.push_back(std::make_unique<Walker>());
    for (auto _ : state)
        for (const auto& component : components)
            component->OnUpdate();
}

}

BENCHMARK(InFrame)->Name("Update/frame");
BENCHMARK(InPlainList)->Name("Update/list");
