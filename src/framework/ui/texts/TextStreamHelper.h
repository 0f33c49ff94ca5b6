#pragma once

#include "framework/ui/texts/TextHelper.h"

namespace Qel {

// A text that grows while it arrives.
class TextStreamHelper : public TextHelper
{
public:
    static const FieldTable& Fields();
};

}
