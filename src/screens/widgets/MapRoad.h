#pragma once

#include "framework/ui/lists/ListHelper.h"

// A list of maps along a road that winds up and down. Each item has a child "Stop", which is moved up or down
// in turn, and a child "Way" that leads down to the next stop and is mirrored in every second item. The list
// opens near the first map that is not finished.
class MapRoad final : public Qel::ListHelper
{
public:
    static const FieldTable& Fields();

protected:
    void BindList(const Json& array) override;
    void ItemHandle(int32_t place, ::SceneObject& object, const Json& element) override;

private:
    void ScrollToNextMap(const Json& maps);

    float swing = 0;

    size_t count = 0;
};
