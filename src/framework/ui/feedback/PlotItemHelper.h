#pragma once

#include "framework/ui/inputs/ButtonHelper.h"

class ShowModel;

namespace Qel {

class AnimTextHelper;

// The plot that a page belongs to.
class PlotItemNotice
{
public:
    virtual ~PlotItemNotice() = default;

    virtual void Jump() = 0;
    virtual void Next() = 0;
};

// One step of a page.
struct PlotDetail
{
    static const FieldTable& Fields();

    std::string modelName;
    std::string modelAnim;
    std::string text;
    Ref<ButtonHelper> button;
    Ref<SceneObject> show;
    bool task = false;
    float delayTime = 0;
};

// One page of a plot. A change to true starts it; each tap calls Next, and it reports End after its last
// step.
class PlotItemHelper : public NodeHelper, public ButtonNotice
{
public:
    static const FieldTable& Fields();

    void Set(PlotItemNotice* plot) { notice = plot; }
    void Next();
    void Jump();
    void Cancel() { Emit(UIEvent::Cancel); }
    // The button of the step was pressed.
    void Click() override;
    // Hides the page in the middle of its steps.
    void Leave();
    void ShowDetail(const PlotDetail& step);
    void HideDetail(const PlotDetail& step);

    bool allowJump = false;

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void Init() override;
    void BindBool(bool value) override;

private:
    void Advance();
    void HideStep();
    bool WaitsForButton() const { return shown && details[*shown].task; }

    std::vector<PlotDetail> details;
    Ref<SceneObject> next;
    Ref<SceneObject> jump;
    Ref<ShowModel> showModel;
    Ref<AnimTextHelper> animText;

    Ref<PlotItemNotice> notice;
    std::optional<size_t> shown;
    bool last = false;
};

}
