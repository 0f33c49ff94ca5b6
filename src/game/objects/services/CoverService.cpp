/*
 * Takes a cover from the pool by name, sets its place, yaw and uniform size before activating it,
 * and gives it back when destroyed.
 */
#include "game/objects/services/CoverService.h"

#include "framework/shell/pool/ObjectService.h"

#include <cctype>

namespace Qel {

SceneObject* CoverService::MakeCover(std::string name, Vec3f position, float angle, float size)
{
    if (name.empty())
        throw std::logic_error("a cover needs a name");
    // The cast keeps a negative char out of toupper, where it is undefined; tree becomes Tree.
    name[0] = char(std::toupper(static_cast<unsigned char>(name[0])));
    SceneObject* cover = ObjectService::single()->MakeCover(name);
    if (!cover)
        return nullptr;
    cover->SetPlace(position, FromEuler({0, angle, 0}));
    cover->SetLocalScale({size, size, size});
    cover->SetActive(true);
    return cover;
}

void CoverService::DestroyCover(SceneObject* obj)
{
    ObjectService::single()->DestroyObj(obj);
}

}
