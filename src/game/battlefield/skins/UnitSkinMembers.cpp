/*
 * Fills a squad with pooled members, places them in formation and sends the followers after the
 * leader. list holds all members, while objs holds the living ones in the same order and is
 * rebuilt from list by InitHealth and UpdateHealth. An order moves the leader at once and puts its
 * point into one queue per follower with a due time; OnUpdate then switches between Wait, which
 * looks for a due point, and Follow, which sends it.
 */
#include "engine/base/Clock.h"
#include "engine/base/text/Format.h"
#include "engine/tree/SceneObject.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/settings/FormationTools.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/battlefield/skins/UnitSkin.h"

// How a squad gets and loses its members, and how they follow the leader.

void UnitSkin::SetItem(const std::string& k, int32_t l)
{
    if (!objs.empty())
        return;
    // With k "archer" and l 3 the first member is "archer-3" at full size, and the others are
    // "archer-1" at half size.
    MakeItem(Format("{0}-{1}", k, l), 1);
    for (int32_t i = 0; i < number; i++)
        MakeItem(k + "-1", 0.5f);
    // Buffs recorded before there was a member are shown now, on the leader alone.
    if (UnitSkinItem* leader = Leader())
        for (const Qel::Buff* buff : buffs)
            leader->AddEffect(*buff);
}

void UnitSkin::MakeItem(const std::string& k, float size)
{
    SceneObject* made = Qel::ObjectService::single()->GetObj("Skins/UnitItem", k);
    UnitSkinItem* member = made ? made->Find<UnitSkinItem>() : nullptr;
    if (!member)
        return;
    made->SetLocalScale({size, size, size});
    member->Join(*this);
    list.push_back(member);
    objs.push_back(member);
}

void UnitSkin::SetNum(int32_t n)
{
    // Only adds members, and only to list; they enter objs with the next InitHealth or
    // UpdateHealth.
    while (std::ssize(list) < n)
    {
        auto* member = Qel::ObjectService::single()->MakeObj<UnitSkinItem>(*item, GetPosition(), {});
        member->Join(*this);
        list.push_back(member);
    }
}

void UnitSkin::Destroy()
{
    objs.clear();
    // The list is emptied before the first member leaves, so nothing called on the way finds
    // members that are already gone.
    Each(std::exchange(list, {}), [](UnitSkinItem& member) {
        member.Leave();
        Qel::ObjectService::single()->DestroyObj(&member.Object());
    });
    buffs.clear();
    followInfos.clear();
    status = Status::None;
    skinItemShow = false;
}

void UnitSkin::InitHealth(std::span<const int32_t> healths)
{
    objs.clear();
    for (size_t i = 0; i < list.size() && i <= healths.size(); i++)
        if (i < healths.size() && healths[i] > 0)
            objs.emplace_back(list[i])->Show();
        else
            list[i]->Hide();
    // Places are given out here and not in UpdateHealth, so survivors keep theirs when a neighbour
    // falls.
    SetFormation(0);
}

void UnitSkin::UpdateHealth(std::span<const int32_t> healths)
{
    objs.clear();
    for (size_t i = 0; i < list.size() && i <= healths.size(); i++)
        if (i < healths.size() && healths[i] > 0)
            Survival(*objs.emplace_back(list[i]));
        else if (list[i]->show())
            Death(*list[i]);
}

void UnitSkin::Survival(UnitSkinItem& member)
{
    // Show also cancels the delayed Hide that Death has set.
    member.Show();
    member.Play("Idle");
}

void UnitSkin::Death(UnitSkinItem& member)
{
    member.Play("Damage2");
    member.Hide(hideTime);
}

void UnitSkin::SetFormation(float angle, Vec3f middle) const
{
    // Sets offsets only; members take them up with the next SetPosition or ToPosition. A place (1,
    // 2) becomes (1, 0, 2) before the turn, and members beyond the places stand in the middle.
    const std::vector<Vec2f> places = Qel::FormationTools::Get(int32_t(objs.size()), radius);
    for (size_t k = 0; k < objs.size(); k++)
        objs[k]->offset =
            middle +
            (k < places.size() ? Qel::MathTools::Rotate(Vec3f{places[k].x, 0, places[k].y}, angle) : Vec3f());
}

void UnitSkin::SetPosition(Vec3f position)
{
    Each(objs, &UnitSkinItem::SetPosition, position);
    // Points from before the jump are dropped, or the followers would walk off to them.
    InitFollow();
}

void UnitSkin::InitFollow()
{
    followInfos.resize(size_t(std::max(number, 0)));
    for (auto& queue : followInfos)
        queue.clear();
}

void UnitSkin::ToPosition(Vec3f position)
{
    if (!Leader())
        return;
    Leader()->ToPosition(position);
    SavePosition(position);
    if (status == Status::None)
        status = Status::Wait;
}

void UnitSkin::SavePosition(Vec3f position)
{
    constexpr double followInterval = 0.5;
    // For an order at time 10 the followers are due at 10.5, 11, 11.5 and so on.
    for (size_t i = 0; i < followInfos.size(); i++)
        followInfos[i].push_back({position, Clock::GameTime() + followInterval * double(i + 1)});
}

void UnitSkin::Stop()
{
    Each(list, &UnitSkinItem::Stop);
    status = Status::None;
}

void UnitSkin::OnUpdate()
{
    if (status == Status::Wait)
        ChooseFollower();
    else if (status == Status::Follow)
        SendFollower();
}

void UnitSkin::ChooseFollower()
{
    // Also true without any queue, so a lone leader ends the wait at once.
    if (std::ranges::all_of(followInfos, [](const auto& queue) { return queue.empty(); }))
        status = Status::None;
    // The loop does not stop at a hit: of several due followers the last is chosen, and the others
    // get their turn in later frames.
    for (size_t i = 0; i < followInfos.size(); i++)
        if (!followInfos[i].empty() && Clock::GameTime() > followInfos[i].front().time)
        {
            followIndex = i;
            status = Status::Follow;
        }
}

void UnitSkin::SendFollower()
{
    status = Status::Wait;
    // A placement since the last frame has emptied the queue.
    auto& queue = followInfos[followIndex];
    if (queue.empty())
        return;
    // Place 0 is the leader's, so queue 0 belongs to objs[1]. If too few are alive the point is
    // still taken off, or the queue would never run empty.
    if (followIndex + 1 < objs.size())
        objs[followIndex + 1]->ToPosition(queue.front().position);
    queue.pop_front();
}
