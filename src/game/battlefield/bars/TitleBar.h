#pragma once

#include "game/battlefield/bars/Bar.h"

#include <optional>

// A name, or in its place a status on a coloured background that can fill with time. A status is the key of a
// text.
class TitleBar : public Bar
{
public:
    static const FieldTable& Fields();

    Ref<Label> text;
    Ref<Image> bg;
    Ref<Image> statusBg;
    Color fire = FromHex(0x5A2838);
    Color normal = FromHex(0x1D1833, 0.86f);
    float cancelOffsetTime = 0;

    void Init();
    void SetName(std::string_view value);
    void Set(std::string_view s) const;
    void Set(Color c) const;
    void Set(float f) const;
    void Normal() { SetFire(false); }
    void Fire() { SetFire(true); }

    // Only the text.
    void SetStatus(std::string_view s);
    // Until it is cancelled.
    void SetStatus(std::string_view s, Color c);
    // Fills from `time` to `all` seconds, and then stays.
    void SetStatus(std::string_view s, Color c, float time, float all);
    // Ends after `time` seconds; fills meanwhile if `o`.
    void SetStatus(std::string_view s, Color c, float time, bool o);
    bool IsStatus() const { return isStatus; }
    // After a change of language.
    void Refresh();
    void RefreshTime(float time, float all);
    // The name returns after cancelOffsetTime.
    void CancelStatus();
    void TimeOut();

    void OnUpdate() override;

private:
    void SetFire(bool on);
    void StartTiming(float time, float all);

    std::string name;
    std::string status;
    bool isFire = false;
    bool isStatus = false;
    bool timed = false;
    bool process = false; // the fill shows the time
    bool endsItself = false;
    float duration = 0;
    double startTime = 0; // the game time at which the fill was empty
    std::optional<double> cancelTime;
};
