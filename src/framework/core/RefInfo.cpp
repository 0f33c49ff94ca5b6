/*
 * Describes a reference as text, by its key or, when that is empty, by its id.
 */
#include "framework/core/RefInfo.h"

#include "engine/base/Format.h"

namespace Qel {

std::string RefInfo::ToString() const
{
    return Format("RefInfo: ref->{0} name->{1}", key.empty() ? std::to_string(id) : key, name);
}

}
