#pragma once

#include "engine/base/codecs/Zip.h"

namespace Zip {

// An archive of small files, uncompressed and without dates: the same entries give the same bytes.
std::string Write(const std::vector<Entry>& entries);

}
