#pragma once

#include "engine/view/audio/AudioClip.h"
#include "framework/core/settings/SoundType.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

#include <optional>

class Image;
class Label;

namespace Qel {

class TextHelper;

enum class DateAction : int32_t
{
    Null = 0, // shows the value once
    Timer = 1,
    CountDown = 2
};
std::span<const EnumName> NamesOf(DateAction);

// Shows a date in UTC, or seconds that count up or down, and reports TimeOut at their end. It stops ticking
// when it is disabled, until another value is bound: a countdown that must survive hiding uses "end". While
// the moment of its start is 0, it has not begun and stands.
class DateHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void SetData(const Json& object) override;
    void OnDisable() override;

    // Of a tick, in place of the clip; the last seconds have their own.
    SoundType soundType = SoundType::None;

protected:
    BindDataType bindDataType() const override;
    void BindInt(int32_t value) override;
    void BindDouble(double value) override;
    void BindObject(const Json& object) override;

private:
    void BindSeconds(int64_t value);
    void RefreshDate();
    void CheckTipTime(bool reached) const;
    void TimeOut();
    void UpdateImage() const;
    void UpdateText();
    void SetText(std::string_view text);

    std::string format = "yyyy-MM-dd HH:mm:ss";
    DateAction dateAction = DateAction::Null;
    bool hide = false;
    bool end = false;
    bool number = false;
    bool time = false;
    bool image = false;
    bool ms = false;
    bool all = false;
    int32_t tipTime = 0;
    Ref<TextHelper> textHelper;
    Ref<Image> fill;
    Ref<AudioClip> clip;
    std::vector<Ref<NodeHelper>> list;
    SelectKey totalKey;
    SelectKey startKey;
    SelectKey endKey;
    SelectKey customKey;
    Ref<SceneObject> obj;

    // The value and the seconds that it stood for: two end moments may be equally far away.
    std::optional<std::pair<int64_t, int64_t>> bound;
    int64_t boundStart = 0;
    bool hasBegun = true;
    int64_t seconds = 0;
    int64_t nextTick = 0; // on the wall clock
    int64_t total = 0;
    Beside<Label> label;
};

}
