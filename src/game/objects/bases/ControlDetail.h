/*
 * Declares the form in which a definition is filled in through field tables, before ToInfo makes
 * it an ObjectInfo.
 */
#pragma once

#include "engine/base/fields/FieldTable.h"
#include "framework/attributes/definitions/ObjectInfo.h"

namespace Qel {

// Gives BaseInfo a field table and adds no data.
struct BodyDetail : BaseInfo
{
    static const FieldTable& Fields();
};

// An object definition as a control's template writes it.
struct ControlDetail
{
    static const FieldTable& Fields();

    ObjectInfo ToInfo() const;

    int32_t id = 0;
    std::string name;
    int32_t category = 0;
    int32_t identity = 0;
    std::string skin;
    BodyDetail baseInfo;
    int32_t liveTime = 0;
    std::vector<int32_t> attr;
};

}
