#pragma once

#include "game/battlefield/skins/BuffManager.h"
#include "game/battlefield/skins/SideLooks.h"
#include "game/battlefield/skins/UnitSkinItem.h"

#include <deque>

class ParticlePlayer;
namespace Velkarn::Elements {
class UnitElement;
}

// A squad as a few members from the pool: a leader, and followers of half its size who walk to each of its
// points a little later. Its element drives it.
class UnitSkin : public SkinComponent,
                 public SideLooks,
                 public virtual Qel::CastSkin,
                 public BuffManager::Notice
{
public:
    using Members = std::vector<Ref<UnitSkinItem>>;

    static const FieldTable& Fields();

    std::string key;
    Ref<ParticlePlayer> particle;
    Ref<SceneObject> item;
    Ref<SceneObject> small;
    float radius = 0;
    float height = 0;
    float hideTime = 0;
    int32_t number = 0;
    bool showsRelation = false;

    Members objs; // the living ones, the leader first
    Members list; // all that were made

    virtual void Init(Velkarn::Elements::UnitElement& element);
    // Makes the squad from the templates "{k}-{l}" and "{k}-1", unless it has one.
    void SetItem(const std::string& k, int32_t l);
    void MakeItem(const std::string& k, float size);
    void SetNum(int32_t n);
    // Gives every member back to the pool.
    void Destroy();
    void InitHealth(std::span<const int32_t> healths);
    void UpdateHealth(std::span<const int32_t> healths);
    virtual void Survival(UnitSkinItem& member);
    virtual void Death(UnitSkinItem& member);
    // Where the members stand, round a middle that counts from the squad's point. On the march they follow
    // the leader in file instead.
    void SetFormation(float angle, Vec3f middle = {}) const;
    void FormFile() const { Each(objs, &UnitSkinItem::SetOffset, Vec3f()); }

    float GetRadius() const override { return radius; }
    float GetHeight() const override { return height; }
    Quat GetRotation() const override;
    Vec3f GetPosition() const override;
    Vec3f GetForward() const override;
    std::string GetKey() const override { return key; }
    SceneObject* GetOrigin(const Qel::Skill& /*skill*/) const override { NotImplemented("GetOrigin"); }

    void Show() override;
    void Hide() override;
    void ShowItem();
    void HideItem();
    void ShowSmall();
    void ShowNormal();
    virtual void Refresh() { RefreshBuff(); }
    virtual void RefreshItem(UnitSkinItem& member) { member.Play(member.moving ? "Walk" : "Idle"); }

    void SetPosition(Vec3f position) override;
    void ToPosition(Vec3f position);
    void SavePosition(Vec3f position);
    void InitFollow();
    void SetLane(float aside) const { Each(list, &UnitSkinItem::SetLane, aside); }
    void SetRotation(Quat rotation) override { Each(objs, &UnitSkinItem::SetRotation, rotation); }
    void LookAt(Vec3f position) override;
    void Look(Quat rotation) const { Each(objs, &UnitSkinItem::Look, rotation); }
    void SetAngle(float angle) override { Each(objs, &UnitSkinItem::SetAngle, angle); }
    void SetSpeed(float speed) const { Each(list, &UnitSkinItem::SetSpeed, speed); }
    // The followers keep their points, and walk them first after the next ToPosition.
    void Stop();
    void Resume() const { Each(list, &UnitSkinItem::Resume); }

    void Idle() const { Each(list, &UnitSkinItem::Play, "Idle"); }
    void Move() const { Each(list, &UnitSkinItem::Play, "Walk"); }
    void Die() const { Each(list, &UnitSkinItem::Play, "Die"); }
    void Attack() const { Each(list, &UnitSkinItem::Play, "Attack"); }
    void Hit() const { Each(list, &UnitSkinItem::Play, "Hit"); }
    void Find() const { PlayAbove("Other/Find", height); }
    void Win() const { PlayAbove("Other/Win", height); }
    void Lose() const { PlayAbove("Other/Lose", height); }
    void Flash() const { PlayAbove("Other/Warp", 0); }
    void LevelUp() const { PlayAbove("Other/LevelUp", 0); }
    void Select() const { Each(list, &UnitSkinItem::Select); }
    void Cancel() const { Each(list, &UnitSkinItem::Cancel); }

    // The leader carries them.
    void AddEffect(const Qel::Buff& buff) override;
    void RemoveEffect(const Qel::Buff& buff) override;
    void RefreshBuff() const { Each(objs, &UnitSkinItem::RefreshEffect); }

    // By the record's relation to the player, if the squad shows that.
    void ShowSide() const;
    void Set(Identity identity);
    void Set(Identity identity, Group group, Relation relation);
    void SetColor(Color color) const;
    void Red() const { SetMaterial(red.Get()); }
    void Green() const { SetMaterial(green.Get()); }
    void Blue() const { SetMaterial(blue.Get()); }
    Material* GetCurrentMaterial() const { return GetMaterial(currentIdentity); }
    void SetMaterial(Material* material) const;
    void SetMaterial(const std::vector<Material*>& materials) const
    {
        Each(list, &UnitSkinItem::SetMaterial, materials);
    }
    void ChangeMaterial(const std::function<Material*(Material*)>& change) const
    {
        Each(list, &UnitSkinItem::ChangeMaterial, change);
    }
    void SwitchShadow(bool on) const { Each(list, &UnitSkinItem::SwitchShadow, on); }

    void OnUpdate() override;

protected:
    // At the end of a scene the members may be gone before their squad.
    static void Each(const Members& members, auto operation, const auto&... arguments)
    {
        for (const Ref<UnitSkinItem>& member : members)
            if (member)
                std::invoke(operation, *member, arguments...);
    }

private:
    enum class Status
    {
        Follow,
        Wait,
        None
    };
    struct FollowInfo
    {
        Vec3f position;
        double time; // from when on the follower may go
    };

    UnitSkinItem* Leader() const { return objs.empty() ? nullptr : objs.front().Get(); }
    void PlayAbove(std::string_view effect, float lift) const;
    void ChooseFollower();
    void SendFollower();

    Ref<Velkarn::Elements::UnitElement> unitElement;
    std::vector<const Qel::Buff*> buffs; // also those that came before there was a leader
    Identity currentIdentity = Identity::None;
    bool skinItemShow = false;
    Status status = Status::None;
    size_t followIndex = 0;
    std::vector<std::deque<FollowInfo>> followInfos; // a queue for each follower
};

// A squad whose members can start an animation one after another.
class AnimUnitSkin final : public UnitSkin
{
public:
    static const FieldTable& Fields();

    std::string animKey;

    void Play() const { PlayAnim(animKey); }
    void PlayAnim(std::string_view anim) const { Each(objs, &UnitSkinItem::Play, anim); }
    void PlayAnim(std::string_view anim, int32_t index);
    // Member k starts after k times this many seconds.
    void PlayAnim(std::string_view anim, float time);

private:
    void IntervalPlayAnim();

    int32_t animIndex = 0;
};
