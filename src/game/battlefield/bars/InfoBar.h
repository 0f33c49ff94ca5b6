/*
 * Gathers four pieces under one interface, so that callers need not know which piece shows what.
 * Calls are forwarded at once and no state is kept here.
 */
#pragma once

#include "game/battlefield/bars/HealthBar.h"
#include "game/battlefield/bars/SideBars.h"
#include "game/battlefield/bars/TitleBar.h"

class JsonArray;

// Title, level, health and buffs of one object.
class InfoBar : public Bar
{
public:
    static const FieldTable& Fields();

    Ref<TitleBar> title;
    Ref<IconBar> icon;
    Ref<HealthBar> health;
    Ref<Qel::NodeHelper> buffList;

    void Init() const { title->Init(); }
    void SetName(std::string_view s) const { title->SetName(s); }
    // Level 0 hides the icon.
    void SetLevel(int32_t level) const;
    // Only the health takes a colour from these; the icon's emblem is left alone.
    void Set(Identity i, Group g, Relation r) const { health->Set(i, g, r); }
    void SetHealth(float h) const { health->SetHealth(h); }
    void ShowBuff() const;
    void HideBuff() const;
    void RefreshBuff(const JsonArray& arr) const;
};
