/*
 * Carries out the queued changes of held objects when the queue sends them. A change is applied to
 * the object first, then the owner is told through Notify, and then the scene creates, updates or
 * destroys its side. The owner also hears when the scene is skipped, because `render` is off or
 * the unit is ignored.
 */
#include "game/session/executors/QueueNotices.h"

#include "engine/base/Log.h"
#include "engine/base/text/TypeName.h"
#include "game/session/feed/Kinds.h"

namespace Qel::MapData::Strategy {

// The name of the object's class, for the log.
template <class T>
static std::string ClassNameForLog(const T* object)
{
    return object ? TypeName(typeid(*object)) : "";
}

bool QueueNotice::IsUnit() const
{
    return data->GetDataType() == DefineType::Unit;
}

bool QueueNotice::IsIgnored() const
{
    return IsUnit() && static_cast<const Unit&>(*data).MoveProp.Ignore;
}

void QueueNotice::Play(MapDataOutput& output,
                       const std::optional<Corvane::Logic::EventMessage>& message) const
{
    if (message && levels.ContainLevel(message->Range))
        Kinds::Message(output, data, *message);
}

// Calls the one of the operations whose first parameter is the object's class.
template <auto... operations>
void QueueNotice::Notify(const auto&... rest) const
{
    if (!notice)
        return;
    // WithHeld supplies the class T for the data type, and std::get picks the operation whose
    // signature takes that class. The order of the template arguments does not matter, but no
    // class may occur twice.
    Kinds::WithHeld(data->GetDataType().Value(), [&]<class T>() {
        using Operation = void (ProcessNotice::*)(const std::shared_ptr<T>&, decltype(rest)...);
        const Operation operation = std::get<Operation>(std::tuple(operations...));
        ((*notice).*operation)(std::static_pointer_cast<T>(data), rest...);
    });
}

void QueueNoticeCreate::Send(MapDataOutput& output)
{
    using N = ProcessNotice;
    if (change)
        Kinds::UpdateNotice(*data, *change);
    if (IsUnit())
        Log::Info("create unit notice:{0}:{1}:{2}:{3}", ClassNameForLog(notice.Get()), render, IsIgnored(),
                  ClassNameForLog(&output));
    Notify<&N::OnAddNode, &N::OnAddBuild, &N::OnAddUnit, &N::OnAddItem>();
    if (!render || IsIgnored())
        return;
    Kinds::Create(output, data);
    if (data->Message && data->Message->Persistent)
        Play(output, data->Message);
}

void QueueNoticeUpdate::Send(MapDataOutput& output)
{
    using N = ProcessNotice;
    // Read before the change is applied, because the change can switch it. Ignored to shown
    // creates the unit, shown to ignored destroys it after the message, shown to shown updates it
    // if something changed, and ignored to ignored stops after the owner's notice.
    const bool wasIgnored = IsIgnored();
    const UpdateResult* result = change ? Kinds::UpdateNotice(*data, *change) : nullptr;
    if (!result)
        return;
    Notify<&N::OnUpdateNode, &N::OnUpdateBuild, &N::OnUpdateUnit, &N::OnUpdateItem>(*result);
    if (!render || (wasIgnored && IsIgnored()))
        return;

    if (wasIgnored)
        Kinds::Create(output, data);
    else if (!IsIgnored() && !(result->ChangeFields.empty() && result->ChangeExtend.empty()))
        Kinds::Update(output, data, *result);
    Play(output, change->Message);
    if (IsIgnored())
        Kinds::Destroy(output, data);
}

void QueueNoticeDestroy::Send(MapDataOutput& output)
{
    using N = ProcessNotice;
    // Taken before the last change, so that a unit which that change turns ignored is still
    // removed from the scene.
    const bool shown = render && !IsIgnored();
    // A unit that is not rendered keeps its old state; other kinds take the change even then.
    const bool applied = change && (render || !IsUnit()) && Kinds::UpdateNotice(*data, *change);
    if (shown && applied && change->Message && !change->Message->Persistent)
        Play(output, change->Message);
    if (IsUnit())
        Log::Info("destroy unit notice:{0}:{1}:{2}", ClassNameForLog(notice.Get()), render, shown);
    Notify<&N::OnRemoveNode, &N::OnRemoveBuild, &N::OnRemoveUnit, &N::OnRemoveItem>();
    if (shown)
        Kinds::Destroy(output, data);
}

}
