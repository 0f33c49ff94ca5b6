/*
 * Enters the widget classes in the engine's class registry, and some of their methods under a text
 * name. Widgets::Register is the one way in: it adds NodeHelper itself and then runs a local
 * function for each group of widgets. Within a group a class is added before its named methods,
 * and the tween group also registers two entity systems. Nothing is kept or returned here, so all
 * effects lie in Classes and EntitySystems. A new widget needs its header included above and a
 * line in one of the groups.
 */
#include "framework/ui/Widgets.h"

#include "engine/tree/Classes.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/charts/BarHelper.h"
#include "framework/ui/charts/PieHelper.h"
#include "framework/ui/charts/RadarHelper.h"
#include "framework/ui/conditions/BindHelper.h"
#include "framework/ui/conditions/ChosenHelper.h"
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
#include "framework/ui/feedback/GuideTipHelper.h"
#include "framework/ui/feedback/LoadingHelper.h"
#include "framework/ui/feedback/LogHelper.h"
#include "framework/ui/feedback/MessageHelper.h"
#include "framework/ui/feedback/PlotHelper.h"
#include "framework/ui/feedback/PlotItemHelper.h"
#include "framework/ui/feedback/PopupHelper.h"
#include "framework/ui/feedback/TipsHelper.h"
#include "framework/ui/feedback/ToastHelper.h"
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
#include "framework/ui/media/CustomAnimator.h"
#include "framework/ui/media/EntitySender.h"
#include "framework/ui/media/ImageHelper.h"
#include "framework/ui/media/ModelHelpers.h"
#include "framework/ui/media/PictureHelpers.h"
#include "framework/ui/media/ShowModel.h"
#include "framework/ui/media/SoundHelpers.h"
#include "framework/ui/motion/AnimationHelper.h"
#include "framework/ui/motion/AnimationManagerHelper.h"
#include "framework/ui/motion/AnimationSystem.h"
#include "framework/ui/motion/ColorAnimationHelper.h"
#include "framework/ui/motion/CurveAnimationHelper.h"
#include "framework/ui/motion/MultipleAnimationHelper.h"
#include "framework/ui/motion/SimpleAnimationHelper.h"
#include "framework/ui/motion/SizeAnimations.h"
#include "framework/ui/movers/Followers.h"
#include "framework/ui/movers/RandomMoveHelper.h"
#include "framework/ui/movers/Spinners.h"
#include "framework/ui/numbers/AnimNumberHelper.h"
#include "framework/ui/numbers/AttrFormatHelper.h"
#include "framework/ui/numbers/AttrHelper.h"
#include "framework/ui/numbers/ComputeHelper.h"
#include "framework/ui/numbers/NumberHelper.h"
#include "framework/ui/numbers/SuperAttrHelper.h"
#include "framework/ui/numbers/SuperXPHelper.h"
#include "framework/ui/numbers/TextProgressHelper.h"
#include "framework/ui/numbers/TotalNumHelper.h"
#include "framework/ui/overlays/FloatingTexts.h"
#include "framework/ui/overlays/MiniMap.h"
#include "framework/ui/overlays/MiniMapParts.h"
#include "framework/ui/overlays/OverlayCover.h"
#include "framework/ui/overlays/OverlayHelper.h"
#include "framework/ui/overlays/OverlayItem.h"
#include "framework/ui/overlays/OverlayText.h"
#include "framework/ui/routing/CardShowHelper.h"
#include "framework/ui/routing/ChangeHelpers.h"
#include "framework/ui/routing/DataHelper.h"
#include "framework/ui/routing/DeepHelpers.h"
#include "framework/ui/routing/SelectModelHelper.h"
#include "framework/ui/rows/ChatItemHelper.h"
#include "framework/ui/rows/ChatListHelper.h"
#include "framework/ui/rows/DragItemHelper.h"
#include "framework/ui/rows/DragListHelper.h"
#include "framework/ui/rows/Pagers.h"
#include "framework/ui/rows/TroopLists.h"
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
#include "framework/ui/sizes/RectHelper.h"
#include "framework/ui/sizes/RectSizes.h"
#include "framework/ui/sizes/ScrollRectHelper.h"
#include "framework/ui/sizes/ViewSize.h"
#include "framework/ui/sizes/WidgetSizes.h"
#include "framework/ui/sticks/ModelTurners.h"
#include "framework/ui/sticks/Rockers.h"
#include "framework/ui/sticks/ScreenHandleHelper.h"
#include "framework/ui/texts/AnimTextHelper.h"
#include "framework/ui/texts/ContentTextHelper.h"
#include "framework/ui/texts/FormatHelper.h"
#include "framework/ui/texts/FormatTextHelper.h"
#include "framework/ui/texts/LinkTextHelper.h"
#include "framework/ui/texts/TextExtend.h"
#include "framework/ui/texts/TextHelper.h"
#include "framework/ui/texts/TextStreamHelper.h"
#include "framework/ui/time/CoolTimeHelper.h"
#include "framework/ui/time/DateHelper.h"
#include "framework/ui/time/ProgressHelper.h"
#include "framework/ui/time/TimeHelper.h"
#include "framework/ui/time/TimeOutHelper.h"
#include "framework/ui/time/TimerHelper.h"

namespace Qel {

namespace {

// Joins two header folders: the widgets from numbers are added here along with those from texts
// and have no group of their own. The seventeen lines match the seventeen headers included from
// these folders, so a forgotten class can be found by counting.
void RegisterTexts()
{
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
}

// Takes eight classes from the conditions folder and six from selections. The two are mixed, with
// BindHelper standing between the Select classes, so search for a class by name before adding a
// line for it.
void RegisterConditions()
{
    Classes::AddComponent<CompareHelper>();
    Classes::AddComponent<ShowHelper>();
    Classes::AddComponent<ChosenHelper>();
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
    // The compiler does not compare the text with the member. Renaming SwitchHelper::Switch in the
    // code leaves "Switch" as it is here, and anything that looks the method up by this text
    // depends on that.
    Classes::AddMethod<SwitchHelper>("Switch", &SwitchHelper::Switch);
}

// The drag widgets belong here too: ten classes come from the inputs folder and six from drags.
// DragListHelper and DragItemHelper are not among them; they stand in RegisterRows, as their
// headers are in the rows folder.
void RegisterInputs()
{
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
}

// A list and its item are separate classes with a line each, as with MultipleListHelper and
// MultipleItemHelper. Further list widgets stand elsewhere: ChatListHelper and DragListHelper in
// RegisterRows, SelectListHelper in RegisterConditions.
void RegisterLists()
{
    Classes::AddComponent<ListHelper>();
    Classes::AddComponent<ListItemHelper>();
    Classes::AddComponent<MultipleListHelper>();
    Classes::AddComponent<MultipleItemHelper>();
    Classes::AddComponent<RepeatHelper>();
    Classes::AddComponent<RankHelper>();
    Classes::AddComponent<StarHelper>();
    Classes::AddComponent<BadgeHelper>();
    Classes::AddComponent<ManyBadgeHelper>();
}

// Nineteen classes stand against ten headers in the sizes folder. Eight have a header of their own
// name. The eleven from PopupSize to SafeSize have none, so their names do not tell where they are
// declared.
void RegisterSizes()
{
    Classes::AddComponent<AdaptiveSize>();
    Classes::AddComponent<LocationExtend>();
    Classes::AddComponent<RectExtend>();
    Classes::AddComponent<NodeSize>();
    Classes::AddComponent<CanvasSize>();
    Classes::AddComponent<ViewSize>();
    // ViewSize enters its methods through a static function of its own instead of AddMethod lines
    // in this list, so look there for their names. It runs after the class has been added, in the
    // same order as for the other classes.
    ViewSize::RegisterMethods();
    Classes::AddComponent<PopupSize>();
    Classes::AddComponent<ListSize>();
    Classes::AddComponent<DragListSize>();
    Classes::AddComponent<ShowSize>();
    Classes::AddComponent<MaxRectSize>();
    Classes::AddComponent<ImageSize>();
    Classes::AddComponent<LocationSize>();
    Classes::AddComponent<RectSize>();
    Classes::AddComponent<ScaleSize>();
    Classes::AddComponent<MaxLocationSize>();
    Classes::AddComponent<SafeSize>();
    Classes::AddComponent<RectHelper>();
    Classes::AddComponent<ScrollRectHelper>();
    // These lines take the address of a member, so it has to be accessible from here, and a second
    // overload of the same name could make the line ambiguous.
    Classes::AddMethod<ScrollRectHelper>("BtnLeftGo", &ScrollRectHelper::BtnLeftGo);
    Classes::AddMethod<ScrollRectHelper>("BtnRightGo", &ScrollRectHelper::BtnRightGo);
}

// Ten components, twelve method names and two systems. AnimationHelper and AnimationManagerHelper
// have nearly the same names: "Restore" is given only to the first and "Play" only to the second.
void RegisterTweens()
{
    Classes::AddComponent<AnimationHelper>();
    Classes::AddComponent<AnimationManagerHelper>();
    Classes::AddComponent<SimpleAnimationHelper>();
    Classes::AddComponent<CurveAnimationHelper>();
    Classes::AddComponent<RandomCurveAnimationHelper>();
    Classes::AddComponent<MultipleAnimationHelper>();
    Classes::AddComponent<RandomMultipleAnimationHelper>();
    Classes::AddComponent<ColorAnimationHelper>();
    Classes::AddComponent<ListAnimationHelper>();
    Classes::AddComponent<SimpleUIAnimationHelper>();
    Classes::AddMethod<AnimationHelper>("Forward", &AnimationHelper::Forward);
    Classes::AddMethod<AnimationHelper>("Backward", &AnimationHelper::Backward);
    Classes::AddMethod<AnimationHelper>("End", &AnimationHelper::End);
    Classes::AddMethod<AnimationHelper>("Restore", &AnimationHelper::Restore);
    Classes::AddMethod<AnimationHelper>("Pause", &AnimationHelper::Pause);
    Classes::AddMethod<AnimationHelper>("Stop", &AnimationHelper::Stop);
    // The class is part of each entry, through the template argument. A name added to the block
    // above is therefore not there for AnimationManagerHelper until it gets its own line here.
    Classes::AddMethod<AnimationManagerHelper>("Forward", &AnimationManagerHelper::Forward);
    Classes::AddMethod<AnimationManagerHelper>("Backward", &AnimationManagerHelper::Backward);
    Classes::AddMethod<AnimationManagerHelper>("End", &AnimationManagerHelper::End);
    Classes::AddMethod<AnimationManagerHelper>("Pause", &AnimationManagerHelper::Pause);
    Classes::AddMethod<AnimationManagerHelper>("Stop", &AnimationManagerHelper::Stop);
    // A second name for one function: "Play" and "Forward" both lead to
    // AnimationManagerHelper::Forward, so a change to that member is felt under both names.
    Classes::AddMethod<AnimationManagerHelper>("Play", &AnimationManagerHelper::Forward);
    // These are systems and not components, so they go to EntitySystems, by type alone and without
    // a text name. AnimationDataSystem is entered ahead of AnimationSystem.
    EntitySystems::Register<AnimationDataSystem>();
    EntitySystems::Register<AnimationSystem>();
}

// AnimText and ContentText are other classes than the AnimTextHelper and ContentTextHelper in
// RegisterTexts, despite the close names. The mini map classes are added here because their
// headers are in the overlays folder.
void RegisterOverlays()
{
    Classes::AddComponent<OverlayItem>();
    Classes::AddComponent<OverlayText>();
    Classes::AddComponent<AnimText>();
    Classes::AddComponent<MultipleAnimText>();
    Classes::AddComponent<AnimImage>();
    Classes::AddComponent<ContentText>();
    Classes::AddComponent<OverlayHelper>();
    Classes::AddComponent<OverlayCover>();
    Classes::AddComponent<MiniMap>();
    Classes::AddComponent<MiniMapImage>();
    Classes::AddComponent<MiniMapItem>();
    Classes::AddComponent<MiniMapHelper>();
    // Of the twelve classes in this group, only this one gets a named method.
    Classes::AddMethod<OverlayItem>("Click", &OverlayItem::Click);
}

// Five of these thirteen classes get named methods, more classes than in any other group.
// TipsItemHelp ends without the "er" of its neighbours, so a search for names ending in Helper
// passes it by.
void RegisterFeedback()
{
    Classes::AddComponent<PopupHelper>();
    Classes::AddComponent<ModalHelper>();
    Classes::AddComponent<ToastHelper>();
    Classes::AddComponent<ToastItemHelper>();
    Classes::AddComponent<TipsHelper>();
    Classes::AddComponent<TipsItemHelp>();
    Classes::AddComponent<LoadingHelper>();
    Classes::AddComponent<LogHelper>();
    Classes::AddComponent<MessageHelper>();
    Classes::AddComponent<GuideTipHelper>();
    Classes::AddComponent<GuideTipItemHelper>();
    Classes::AddComponent<PlotHelper>();
    Classes::AddComponent<PlotItemHelper>();
    Classes::AddMethod<PopupHelper>("Close", &PopupHelper::Close);
    // ModalHelper gets its two answers and no "Close", while PopupHelper and TipsHelper get
    // "Close" and nothing else.
    Classes::AddMethod<ModalHelper>("Confirm", &ModalHelper::Confirm);
    Classes::AddMethod<ModalHelper>("Cancel", &ModalHelper::Cancel);
    Classes::AddMethod<TipsHelper>("Close", &TipsHelper::Close);
    Classes::AddMethod<PlotHelper>("Next", &PlotHelper::Next);
    Classes::AddMethod<PlotHelper>("Jump", &PlotHelper::Jump);
    Classes::AddMethod<PlotHelper>("Cancel", &PlotHelper::Cancel);
    // The same three names as for PlotHelper, yet entries of their own: a name added to or changed
    // in one block leaves the other as it was.
    Classes::AddMethod<PlotItemHelper>("Next", &PlotItemHelper::Next);
    Classes::AddMethod<PlotItemHelper>("Jump", &PlotItemHelper::Jump);
    Classes::AddMethod<PlotItemHelper>("Cancel", &PlotItemHelper::Cancel);
}

// ProgressTextHelper is not the TextProgressHelper of RegisterTexts; the names differ only in the
// order of their words. It is also the one class here without a header of its own name in the time
// folder.
void RegisterTimes()
{
    Classes::AddComponent<DateHelper>();
    Classes::AddComponent<TimeHelper>();
    Classes::AddComponent<TimerHelper>();
    Classes::AddComponent<CoolTimeHelper>();
    Classes::AddComponent<TimeOutHelper>();
    Classes::AddComponent<ProgressHelper>();
    Classes::AddComponent<ProgressTextHelper>();
}

// Some classes that sound as if they belonged here stand elsewhere: SelectImageHelper is in
// RegisterConditions, SelectModelHelper in RegisterRouting and AnimImage in RegisterOverlays.
void RegisterMedia()
{
    Classes::AddComponent<ImageHelper>();
    Classes::AddComponent<TextureHelper>();
    Classes::AddComponent<CameraBackgroundHelper>();
    Classes::AddComponent<SkinHelper>();
    Classes::AddComponent<ModelHelper>();
    Classes::AddComponent<ShowModel>();
    Classes::AddComponent<MusicHelper>();
    Classes::AddComponent<SoundSourceHelper>();
    Classes::AddComponent<CustomAnimator>();
    Classes::AddComponent<EntitySender>();
    // "Next" is registered for five classes in this file: this one, the two plot classes,
    // MapListHelper and TeachListHelper. Before changing the text, make sure which class is meant.
    Classes::AddMethod<CustomAnimator>("Next", &CustomAnimator::Next);
    Classes::AddMethod<CustomAnimator>("Progress", &CustomAnimator::Progress);
    Classes::AddMethod<CustomAnimator>("Continue", &CustomAnimator::Continue);
}

// Only RandomMoveHelper has a header of its own name in the movers folder, whose other two headers
// are Followers.h and Spinners.h. AutoRotate and AutoRotateHelper are two classes, and both lines
// are needed.
void RegisterMovers()
{
    Classes::AddComponent<AutoRotate>();
    Classes::AddComponent<AutoRotateHelper>();
    Classes::AddComponent<RandomRotateHelper>();
    Classes::AddComponent<ModelHandleHelper>();
    Classes::AddComponent<RandomMoveHelper>();
    Classes::AddComponent<FollowCamera>();
    Classes::AddComponent<FollowLocationHelper>();
    Classes::AddComponent<PositionHelper>();
}

// Only ScreenHandleHelper has a header of its own name. A class added to Rockers.h or
// ModelTurners.h needs no new include above, but it does need its line in a group.
void RegisterSticks()
{
    Classes::AddComponent<ScreenHandleHelper>();
    Classes::AddComponent<RockerInputHelper>();
    Classes::AddComponent<ScreenRockerInputHelper>();
    Classes::AddComponent<ScreenHandleItemHelper>();
    Classes::AddComponent<CanvasHandleItemHelper>();
}

// Eleven classes from five headers of the routing folder. The four names beginning with Deep and
// the three beginning with Change are separate types, and each is entered by its exact type.
void RegisterRouting()
{
    Classes::AddComponent<DataHelper>();
    Classes::AddComponent<DeepHelper>();
    Classes::AddComponent<RelationGroupAttrHelper>();
    Classes::AddComponent<DeepDataHelper>();
    Classes::AddComponent<DeepIndexHelper>();
    Classes::AddComponent<DeepKeyHelper>();
    Classes::AddComponent<SelectModelHelper>();
    Classes::AddComponent<CardShowHelper>();
    Classes::AddComponent<ChangeManageHelper>();
    Classes::AddComponent<ChangeItemHelper>();
    Classes::AddComponent<ChangeShowHelper>();
}

// Three kinds of chart with two classes each. The second class is named Item for bar and pie but
// Agent for radar, so RadarItemHelper is not a name to search for.
void RegisterCharts()
{
    Classes::AddComponent<BarHelper>();
    Classes::AddComponent<BarItemHelper>();
    Classes::AddComponent<PieHelper>();
    Classes::AddComponent<PieItemHelper>();
    Classes::AddComponent<RadarHelper>();
    Classes::AddComponent<RadarAgentHelper>();
}

// MapListHelper and TeachListHelper are the only ones of these ten classes with named methods. The
// chat, drag and troop classes are registered as components alone.
void RegisterRows()
{
    Classes::AddComponent<MapListHelper>();
    Classes::AddComponent<TeachListHelper>();
    Classes::AddComponent<DragListHelper>();
    Classes::AddComponent<DragItemHelper>();
    Classes::AddComponent<TroopListHelper>();
    Classes::AddComponent<TroopDragListHelper>();
    Classes::AddComponent<ChatListHelper>();
    Classes::AddComponent<ChatNewHelper>();
    Classes::AddComponent<ChatItemHelper>();
    Classes::AddComponent<ChatTextHelper>();
    Classes::AddMethod<MapListHelper>("Next", &MapListHelper::Next);
    Classes::AddMethod<MapListHelper>("Prev", &MapListHelper::Prev);
    Classes::AddMethod<TeachListHelper>("Next", &TeachListHelper::Next);
    Classes::AddMethod<TeachListHelper>("Prev", &TeachListHelper::Prev);
    // MapListHelper gets "Next" and "Prev" but no "Close". Such a line for it compiles only if the
    // class has a member of that name.
    Classes::AddMethod<TeachListHelper>("Close", &TeachListHelper::Close);
}

}

// The group functions have internal linkage and are called only here, so a new group that is not
// added to this list registers nothing. No flag records that this has run: a second call would
// repeat every registration, so one call at startup is enough.
void Widgets::Register()
{
    // The base class is a component in its own right. Its hooks have empty bodies and its kind is
    // None, so a plain node passes its data on to its children.
    Classes::AddComponent<NodeHelper>();
    RegisterTexts();
    RegisterConditions();
    RegisterInputs();
    RegisterLists();
    RegisterSizes();
    RegisterTweens();
    RegisterOverlays();
    RegisterFeedback();
    RegisterTimes();
    RegisterMedia();
    RegisterMovers();
    RegisterSticks();
    RegisterRouting();
    RegisterCharts();
    RegisterRows();
}

}
