/*
 * Runs a plot page by page: BindBool starts the first page, each page calls Next when it is
 * through, and a Next without pages left hides the plot and reports End.
 */
#include "framework/ui/feedback/PlotHelper.h"

namespace Qel {

const FieldTable& PlotHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<PlotHelper>("PlotHelper")
                                        .Base<NodeHelper>()
                                        .Add("details", &PlotHelper::details, "The pages");
    return table;
}

void PlotHelper::BindBool(bool value)
{
    if (std::exchange(last, value) == value || !value)
        return;
    std::erase_if(details, [](const Ref<PlotItemHelper>& page) { return !page; });
    if (shown)
        shown->Leave();
    nextPage = 0;
    Object().SetActive(true);
    Next();
}

void PlotHelper::Next()
{
    if (nextPage >= details.size())
    {
        Object().SetActive(false);
        return Emit(UIEvent::End);
    }
    // A page starts only on a change to true; without this false, a plot of one page could not run
    // again.
    if (shown)
        shown->SetValue(false);
    shown = details[nextPage++];
    BindEvent(&*shown);
    shown->Set(this);
    shown->SetValue(true);
}

void PlotHelper::Jump()
{
    if (shown)
        shown->Leave();
    while (nextPage < details.size() && details[nextPage]->allowJump)
        nextPage++;
    Next();
}

}
