#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/base/fields/FieldTable.h"
#include "framework/ui/Beside.h"

#include <vector>

class ScrollView;

namespace Qel {

// Lets the horizontal scroll view beside it come to rest on whole pages.
class ScrollRectHelper : public Component
{
public:
    static const FieldTable& Fields();

    void BtnLeftGo() { GoTo(page > 0 ? page - 1 : 0); }
    void BtnRightGo() { GoTo(page + 1); }
    void ListPageValueInit();

    void OnStart() override;
    void OnUpdate() override;

private:
    void GoTo(size_t wanted);
    void SnapToNearest();

    float smooting = 5;
    float itemCount = 0;
    int32_t pageCount = 1;

    std::vector<float> listPageValue = {0}; // scroll positions, 0 to 1
    size_t page = 0;
    bool isDrag = false;
    Beside<ScrollView> view;
    Connection dragBegan;
    Connection dragEnded;
};

}
