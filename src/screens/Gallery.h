#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"
#include "framework/ui/BasePage.h"

class GalleryWalker;

// The logic of the scene "Gallery", which shows every widget at work. It needs no running program: its state
// is authored in the scene, and its buttons edit the member that their node's key names.
class Gallery final : public Component
{
public:
    static const FieldTable& Fields();

    void OnStart() override;
    void OnUpdate() override { page.Update(); }

private:
    void Set(const std::string& key, Json value);
    void HearButtons();
    void HearWidgets();
    void MoveTroop(int32_t to, int32_t from);
    void CountDown();

    Ref<Qel::NodeHelper> node;
    Json state;
    int32_t pages = 1;
    Ref<GalleryWalker> walker;

    Qel::BasePage page;
};
