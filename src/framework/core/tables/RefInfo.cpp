/*
 * Describes a record in one line by its key, or by its id when the key is empty: id 7 without a
 * key and the name Fire give "RefInfo: ref->7 name->Fire".
 */
#include "framework/core/tables/RefInfo.h"

#include "engine/base/text/Format.h"

namespace Qel {

std::string RefInfo::ToString() const
{
    return Format("RefInfo: ref->{0} name->{1}", key.empty() ? std::to_string(id) : key, name);
}

}
