#pragma once

#include "framework/startup/scenes/MobileGameUISpace.h"

namespace Qel {
class NodePage;
}

// The interface space of a scene before the hub, which builds its page itself.
class StartSpace : public Qel::MobileGameUISpace
{
protected:
    virtual std::shared_ptr<Qel::NodePage> MakeRootPage() = 0;
    void InitBefore() final;

private:
    // Kept here too: its handlers stay on the page when a script's page takes its place.
    std::shared_ptr<Qel::NodePage> rootPage;
};

// Of the first scene.
class ReadySpace final : public StartSpace
{
public:
    static const FieldTable& Fields();

private:
    std::shared_ptr<Qel::NodePage> MakeRootPage() override;
};

class LoginSpace final : public StartSpace
{
public:
    static const FieldTable& Fields();

private:
    std::shared_ptr<Qel::NodePage> MakeRootPage() override;
};

// Of auxiliary scenes. Their page, if they have one, is found by the scene's name.
class ServerUISpace final : public Qel::BaseUISpace
{
public:
    static const FieldTable& Fields();
};
