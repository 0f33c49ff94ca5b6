#pragma once

#include "game/battlefield/bars/SideBars.h"

class SimpleTimeBar : public Bar
{
public:
    static const FieldTable& Fields();

    Ref<Qel::NodeHelper> ShowHelper;
    Ref<Qel::NodeHelper> DateHelper;

    void Init(int32_t time) const;
    void TimeOut() { Hide(); }
};

// Health from 0 to 1, in a colour between two.
class SimpleHealthBar : public Bar
{
public:
    static const FieldTable& Fields();

    Color start = FromHex(0xFF7A6B);
    Color end = FromHex(0x4FE3A1);
    Ref<Image> health;

    void SetHealth(float h) const;
};

class SimpleHotBar : public Bar
{
public:
    static const FieldTable& Fields();

    Ref<Image> hot;

    void SetHot(float h) const;
};

class SimpleModeBar : public Bar
{
public:
    static const FieldTable& Fields();

    Ref<Qel::NodeHelper> helper;

    void Init(std::string_view key) const;
};

// A compact bar of five pieces, of which only the icon always shows.
class SimpleBar : public Bar
{
public:
    static const FieldTable& Fields();

    Ref<::SimpleTimeBar> SimpleTimeBar;
    Ref<::SimpleHealthBar> SimpleHealthBar;
    Ref<::SimpleIconBar> SimpleIconBar;
    Ref<::SimpleHotBar> SimpleHotBar;
    Ref<::SimpleModeBar> SimpleModeBar;

    // The icon alone.
    void Init(std::string_view key) const;
    // The icon and the time; the health stays as it is.
    void Init(std::string_view key, int32_t time) const;
    void Set(Identity i, Group g, Relation r) const { SimpleIconBar->Set(i, g, r); }
    void ShowHealth() const { SimpleHealthBar->Show(); }
    void HideHealth() const { SimpleHealthBar->Hide(); }
    void SetHealth(float h) const { SimpleHealthBar->SetHealth(h); }
    void SetHot(float h) const;
    void SetMode(std::string_view key) const;

private:
    void ShowIcon(std::string_view key) const;
};
