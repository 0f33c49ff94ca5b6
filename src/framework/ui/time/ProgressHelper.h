#pragma once

#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/time/TimedShare.h"

class Image;
class Label;
class Slider;

namespace Qel {
class TextHelper;
}

// The text of a download: a percentage, or sizes. Its value is the total size in bytes.
class ProgressTextHelper : public Qel::NodeHelper
{
public:
    static const FieldTable& Fields();

    // From 0 to 1.
    void SetProgress(float share);
    static std::string GetSizeString(float bytes);

protected:
    Qel::BindDataType bindDataType() const override { return Qel::BindDataType::Int; }
    void BindInt(int32_t value) override;

private:
    bool size = false;

    int32_t totalSize = 0;
    Qel::Beside<Label> label;
};

// A bar that shows its value, or with "anim" fills until the game time that it is bound to and reports End.
// Author it empty, as a first value of 0 changes nothing.
class ProgressHelper : public Qel::NodeHelper
{
public:
    enum class ProgressValueType : int32_t
    {
        Hundred = 0,
        One = 1
    };

    static const FieldTable& Fields();

    void RefreshData(float shown);
    void OnUpdate() override;

protected:
    Qel::BindDataType bindDataType() const override { return Qel::BindDataType::Float; }
    void BindFloat(float bound) override;

private:
    Ref<Image> bar;
    Ref<Slider> slider;
    Ref<ProgressTextHelper> progressText;
    Ref<Qel::TextHelper> text;
    bool anim = false;
    Qel::EaseType easeType = Qel::EaseType::linear;
    ProgressValueType type = ProgressValueType::Hundred;

    float value = 0;
    Qel::TimedShare run;
};
std::span<const EnumName> NamesOf(ProgressHelper::ProgressValueType);
