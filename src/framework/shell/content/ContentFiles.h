#pragma once

#include "engine/base/json/Json.h"

#include <string>
#include <string_view>

// The manifests that come with the program, and their copies that are kept between runs.
namespace Qel::ContentFiles {

// The packaged text named like the file; an empty object when there is none.
Json LoadManifest(std::string_view fileName);

// Missing when there is none, or a broken one: it is written anew then.
Json ReadKept(std::string_view fileName);
void Keep(std::string_view fileName, const Json& manifest);
void Forget(std::string_view fileName);

// With one "/" between the parts.
std::string Join(std::string_view first, std::string_view second);

}
