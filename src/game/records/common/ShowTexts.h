#pragma once

#include "game/records/schema/Schema.h"

// Texts for display: a language key and its format arguments, which "content" holds separated by commas.
namespace project::core::Corvane {

struct ShowTextInfo
{
    static const Schema& fields();
};

// The arguments arrive as a list.
struct ShowTextListInfo
{
    static const Schema& fields();
};

// What an effect does to an attribute.
struct ShowAttrTextInfo
{
    static const Schema& fields();
};

// With its difference from other equipment; see UserEquipInfo::CompareEffect.
struct ShowAttrCompareTextInfo
{
    static const Schema& fields();
};

}
