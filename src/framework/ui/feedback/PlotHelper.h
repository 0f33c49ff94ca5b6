#pragma once

#include "framework/ui/feedback/PlotItemHelper.h"

namespace Qel {

// A story in pages. A change to true starts it, and it reports End after the last page.
class PlotHelper : public NodeHelper, public PlotItemNotice
{
public:
    static const FieldTable& Fields();

    void Next() override;
    // Leaves the page, and skips those after it that allow it.
    void Jump() override;
    void Cancel() { Emit(UIEvent::Cancel); }

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override;

private:
    std::vector<Ref<PlotItemHelper>> details;

    size_t nextPage = 0;
    bool last = false;
    Ref<PlotItemHelper> shown;
};

}
