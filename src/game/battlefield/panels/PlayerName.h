#pragma once

#include "framework/ui/texts/TextHelper.h"

// Shows a player's name as he wrote it. The names that the game itself gives in the offline edition, to a new
// player and to the computer players, stand in the records in one language, and are shown in the language in
// use.
class PlayerName final : public Qel::TextHelper
{
public:
    static const FieldTable& Fields();
    static std::string Translated(std::string_view name);

protected:
    void BindText(std::string_view name) override { UpdateText(Translated(name)); }
};
