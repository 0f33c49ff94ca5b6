#include "framework/ui/Widgets.h"

#include "engine/tree/Classes.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/conditions/BindHelper.h"
#include "framework/ui/conditions/CompareHelper.h"
#include "framework/ui/conditions/GroupHelper.h"
#include "framework/ui/conditions/JudgeHelper.h"
#include "framework/ui/conditions/SatisfyHelper.h"
#include "framework/ui/conditions/ShowHelper.h"
#include "framework/ui/conditions/SwitchHelper.h"
#include "framework/ui/drags/CursorHelper.h"
#include "framework/ui/drags/DragArrowHelper.h"
#include "framework/ui/drags/DragExitHelper.h"
#include "framework/ui/drags/DragHelper.h"
#include "framework/ui/drags/MagnetHelper.h"
#include "framework/ui/drags/ScreenLocationHelper.h"
#include "framework/ui/inputs/ActionHelper.h"
#include "framework/ui/inputs/ButtonHelper.h"
#include "framework/ui/inputs/ClickHelper.h"
#include "framework/ui/inputs/DropdownHelper.h"
#include "framework/ui/inputs/InputHelper.h"
#include "framework/ui/inputs/InputKeyHelper.h"
#include "framework/ui/inputs/ShowDataAttrHelper.h"
#include "framework/ui/inputs/SliderHelper.h"
#include "framework/ui/inputs/TouchHelper.h"
#include "framework/ui/inputs/TouchItemHelper.h"
#include "framework/ui/lists/BadgeHelper.h"
#include "framework/ui/lists/ListHelper.h"
#include "framework/ui/lists/ListItemHelper.h"
#include "framework/ui/lists/ManyBadgeHelper.h"
#include "framework/ui/lists/MultipleItemHelper.h"
#include "framework/ui/lists/MultipleListHelper.h"
#include "framework/ui/lists/RankHelper.h"
#include "framework/ui/lists/RepeatHelper.h"
#include "framework/ui/lists/StarHelper.h"
#include "framework/ui/numbers/AnimNumberHelper.h"
#include "framework/ui/numbers/AttrFormatHelper.h"
#include "framework/ui/numbers/AttrHelper.h"
#include "framework/ui/numbers/ComputeHelper.h"
#include "framework/ui/numbers/NumberHelper.h"
#include "framework/ui/numbers/SuperAttrHelper.h"
#include "framework/ui/numbers/SuperXPHelper.h"
#include "framework/ui/numbers/TextProgressHelper.h"
#include "framework/ui/numbers/TotalNumHelper.h"
#include "framework/ui/selections/SelectChildHelper.h"
#include "framework/ui/selections/SelectColorHelper.h"
#include "framework/ui/selections/SelectImageHelper.h"
#include "framework/ui/selections/SelectListHelper.h"
#include "framework/ui/selections/SelectOutlineHelper.h"
#include "framework/ui/selections/SelectShowHelper.h"
#include "framework/ui/sizes/AdaptiveSize.h"
#include "framework/ui/sizes/CanvasSize.h"
#include "framework/ui/sizes/LocationExtend.h"
#include "framework/ui/sizes/NodeSize.h"
#include "framework/ui/sizes/RectExtend.h"
#include "framework/ui/sizes/ViewSize.h"
#include "framework/ui/texts/AnimTextHelper.h"
#include "framework/ui/texts/ContentTextHelper.h"
#include "framework/ui/texts/FormatHelper.h"
#include "framework/ui/texts/FormatTextHelper.h"
#include "framework/ui/texts/LinkTextHelper.h"
#include "framework/ui/texts/TextExtend.h"
#include "framework/ui/texts/TextHelper.h"
#include "framework/ui/texts/TextStreamHelper.h"

namespace Qel {

void Widgets::Register()
{
    Classes::AddComponent<NodeHelper>();

    Classes::AddComponent<TextHelper>();
    Classes::AddComponent<TextExtend>();
    Classes::AddComponent<FormatHelper>();
    Classes::AddComponent<FormatTextHelper>();
    Classes::AddComponent<ContentTextHelper>();
    Classes::AddComponent<LinkTextHelper>();
    Classes::AddComponent<AnimNumberHelper>();
    Classes::AddComponent<AnimTextHelper>();
    Classes::AddComponent<NumberHelper>();
    Classes::AddComponent<TextProgressHelper>();
    Classes::AddComponent<TextStreamHelper>();
    Classes::AddComponent<AttrFormatHelper>();
    Classes::AddComponent<AttrHelper>();
    Classes::AddComponent<SuperAttrHelper>();
    Classes::AddComponent<SuperXPHelper>();
    Classes::AddComponent<TotalNumHelper>();
    Classes::AddComponent<ComputeHelper>();

    Classes::AddComponent<CompareHelper>();
    Classes::AddComponent<ShowHelper>();
    Classes::AddComponent<SatisfyHelper>();
    Classes::AddComponent<JudgeHelper>();
    Classes::AddComponent<SwitchHelper>();
    Classes::AddComponent<GroupHelper>();
    Classes::AddComponent<SelectOutlineHelper>();
    Classes::AddComponent<SelectColorHelper>();
    Classes::AddComponent<SelectImageHelper>();
    Classes::AddComponent<SelectShowHelper>();
    Classes::AddComponent<BindHelper>();
    Classes::AddComponent<SelectChildHelper>();
    Classes::AddComponent<SelectListHelper>();

    Classes::AddComponent<ClickHelper>();
    Classes::AddComponent<ButtonHelper>();
    Classes::AddComponent<ShowDataAttrHelper>();
    Classes::AddComponent<InputHelper>();
    Classes::AddComponent<InputKeyHelper>();
    Classes::AddComponent<DropdownHelper>();
    Classes::AddComponent<SliderHelper>();
    Classes::AddComponent<TouchHelper>();
    Classes::AddComponent<TouchItemHelper>();
    Classes::AddComponent<DragHelper>();
    Classes::AddComponent<DragArrowHelper>();
    Classes::AddComponent<DragExitHelper>();
    Classes::AddComponent<ScreenLocationHelper>();
    Classes::AddComponent<CursorHelper>();
    Classes::AddComponent<ActionHelper>();
    Classes::AddComponent<MagnetHelper>();

    Classes::AddComponent<ListHelper>();
    Classes::AddComponent<ListItemHelper>();
    Classes::AddComponent<MultipleListHelper>();
    Classes::AddComponent<MultipleItemHelper>();
    Classes::AddComponent<RepeatHelper>();
    Classes::AddComponent<RankHelper>();
    Classes::AddComponent<StarHelper>();
    Classes::AddComponent<BadgeHelper>();
    Classes::AddComponent<ManyBadgeHelper>();

    Classes::AddComponent<AdaptiveSize>();
    Classes::AddComponent<LocationExtend>();
    Classes::AddComponent<RectExtend>();
    Classes::AddComponent<NodeSize>();
    Classes::AddComponent<CanvasSize>();
    Classes::AddComponent<ViewSize>();
    ViewSize::RegisterMethods();
}

}
