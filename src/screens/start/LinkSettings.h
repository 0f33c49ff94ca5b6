#pragma once

#include "engine/base/fields/FieldTable.h"

#include <string>

// Pages of the makers' web site.
struct LinkSettings
{
    static const FieldTable& Fields();

    std::string userAgreement;
    std::string privacyPolicy;
};
