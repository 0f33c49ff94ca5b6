#include "engine/tree/templates/Template.h"

#include "engine/tree/templates/ObjectFile.h"

Result<std::unique_ptr<Asset>> Template::Read(std::string_view name, std::string_view text)
{
    auto roots = ObjectFile::Read(name, text);
    if (!roots)
        return Error{roots.ErrorText()};
    if (roots->size() != 1)
        return Error{"a template must be one object"};
    // Instances are named like the template: pools and look-ups go by it.
    SceneObject& root = *roots->front();
    if (root.Name().empty())
        root.SetName(std::string(name.substr(name.rfind('/') + 1)));
    return std::unique_ptr<Asset>(new Template(std::move(roots->front())));
}
