/*
 * Keeps the title as pairs of language and name, which field tables describe.
 */
#pragma once

#include "engine/base/fields/FieldTable.h"

#include <string>
#include <vector>

namespace Qel {

// A new value also needs an entry in NamesOf.
enum class AppNameLanguage : int32_t
{
    English,
    China
};
std::span<const EnumName> NamesOf(AppNameLanguage);

struct AppNameSingle
{
    AppNameLanguage language = AppNameLanguage::English;
    std::string name;

    static const FieldTable& Fields();
};

// The title of the game.
struct AppNameSettings
{
    std::vector<AppNameSingle> targets;

    static const FieldTable& Fields();
};

}
