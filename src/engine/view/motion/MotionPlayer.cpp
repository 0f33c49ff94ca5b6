/*
 * Plays clips on objects as offsets on top of whatever else moves them. Players enter a shared
 * list when enabled, and UpdateAll moves each of them by the frame time. Move advances the clip,
 * mixes it with the one before during a fade, hands the result to Apply and lets Tell send the
 * events that were passed. Apply takes back the last offset before it adds the new one, so applied
 * must match what the object carries.
 */
#include "engine/view/motion/MotionPlayer.h"

#include "engine/base/Clock.h"
#include "engine/tree/Classes.h"
#include "engine/tree/SceneObject.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

std::vector<MotionPlayer*>& ActivePlayers()
{
    static std::vector<MotionPlayer*> players;
    return players;
}

Vec3f Times(Vec3f a, Vec3f b)
{
    return {a.x * b.x, a.y * b.y, a.z * b.z};
}

// A stretch of 0 could not be taken back.
Vec3f Visible(Vec3f stretch)
{
    const auto part = [](float value) { return std::abs(value) < 1e-3f ? 1e-3f : value; };
    return {part(stretch.x), part(stretch.y), part(stretch.z)};
}

MotionOffset Mix(const MotionOffset& a, const MotionOffset& b, float t)
{
    return {Lerp(a.move, b.move, t), Lerp(a.turn, b.turn, t), Lerp(a.stretch, b.stretch, t)};
}

}

const FieldTable& MotionPlayer::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MotionPlayer>("MotionPlayer")
            .Add("clips", &MotionPlayer::clips, "The motions it knows")
            .Add("playAtStart", &MotionPlayer::playAtStart, "The clip that plays when it becomes active")
            .Add("receiver", &MotionPlayer::receiver,
                 "Whose methods the events call; its own object's when empty");
    return table;
}

const FieldTable& MeshAnimator::Fields()
{
    static const FieldTable table = FieldTable::Of<MeshAnimator>("MeshAnimator").Base<MotionPlayer>();
    return table;
}

void MotionPlayer::Play(std::string_view name)
{
    CrossFade(name, 0);
}

void MotionPlayer::CrossFade(std::string_view name, float seconds)
{
    const auto found = std::ranges::find(clips, name, &MotionClip::name);
    // An unknown name leaves the current clip playing.
    if (found == clips.end())
        return;
    // The old clip stays at the time it had reached, since Move advances only now; the fade leads
    // away from that still pose.
    before = now;
    now = {int(found - clips.begin()), 0};
    fadeLength = seconds;
    fadeTime = 0;
    // From -1, so that events at time 0 are sent. Move would miss them, as it leaves out the time
    // it starts from.
    Tell(-1, 0);
}

void MotionPlayer::Stop()
{
    now = before = {};
    // An offset of nothing puts the object back to rest.
    Apply({});
}

std::string_view MotionPlayer::Playing() const
{
    // A view into the clip's name, good only while clips stays unchanged.
    return now.clip < 0 ? std::string_view() : clips[size_t(now.clip)].name;
}

void MotionPlayer::OnEnable()
{
    ActivePlayers().push_back(this);
    // OnDisable keeps the clip and its time, so a player that was in the middle of one goes on
    // from there.
    if (now.clip < 0 && !playAtStart.empty())
        Play(playAtStart);
}

void MotionPlayer::OnDisable()
{
    std::erase(ActivePlayers(), this);
}

void MotionPlayer::UpdateAll()
{
    // Applying the same offset again would still move objects, by rounding.
    if (Clock::TimeScale() == 0)
        return;
    // Events may switch players off: what is gone reads as none.
    std::vector<Ref<MotionPlayer>> players(ActivePlayers().begin(), ActivePlayers().end());
    // Goes over the copy, so a player that an event newly switches on is first moved in the next
    // call.
    for (const Ref<MotionPlayer>& player : players)
        if (player && player->IsActive())
            player->Move(Clock::FrameTime());
}

MotionOffset MotionPlayer::OffsetOf(const Playback& playback) const
{
    return playback.clip < 0 ? MotionOffset() : clips[size_t(playback.clip)].At(playback.time);
}

void MotionPlayer::Move(float seconds)
{
    if (now.clip < 0)
        return;
    const MotionClip& clip = clips[size_t(now.clip)];
    // A finished clip still moves on until its fade is over. After that its last offset simply
    // stays.
    const bool isOver = !clip.loop && now.time >= clip.length && fadeTime > fadeLength;
    if (isOver)
        return;
    const float from = now.time;
    const float until = clip.length > 0 ? from + seconds : 0;
    now.time = clip.loop && clip.length > 0 ? std::fmod(until, clip.length) : std::min(until, clip.length);
    fadeTime += seconds;
    // With a fade of 0.2 seconds, 0.05 seconds in give a share of 0.25. A fade of 0 gives 1 at
    // once and is not divided by.
    const float share = fadeTime < fadeLength ? fadeTime / fadeLength : 1;
    // Counted from the game's clock, not the clip's: at 10 poses, 1.25 and 1.29 seconds are both
    // pose 12, and 1.3 is a new one.
    const int64_t newPose = int64_t(Clock::GameTime() * double(clip.poses));
    if (clip.poses <= 0 || std::exchange(pose, newPose) != newPose)
        Apply(Mix(OffsetOf(before), OffsetOf(now), share));

    if (until < clip.length || !clip.loop)
        return Tell(from, std::min(until, clip.length));
    // The clip has passed its end. With length 1, from 0.9 and 0.2 seconds more, it tells of what
    // lies after 0.9 up to 1, then from the start up to 0.1.
    const int playing = now.clip;
    Tell(from, clip.length);
    // An event may have played another clip or stopped the player; then now no longer belongs to
    // this round.
    if (now.clip == playing)
        Tell(-1, now.time);
}

// Sends the events later than after and up to until, so ranges that follow each other send none
// twice. Needs a clip to be playing.
void MotionPlayer::Tell(float after, float until)
{
    SceneObject* target = receiver ? receiver.Get() : &Object();
    // A copy: a method may play another clip.
    const std::vector<MotionEvent> events = clips[size_t(now.clip)].events;
    for (const MotionEvent& event : events)
        if (event.time > after && event.time <= until)
            Classes::Send(*target, event.method,
                          event.argument.empty() ? Payload() : Payload(event.argument));
}

void MotionPlayer::Apply(const MotionOffset& offset)
{
    SceneObject& object = Object();
    // With the object at 6 and an old move of 1, a new move of 3 gives 8, and a step made by
    // others in between is kept.
    object.SetLocalPosition(object.LocalPosition() - applied.move + offset.move);
    // The old turn was multiplied on from the right, so its inverse must go there too, before the
    // new one.
    object.SetLocalRotation(object.LocalRotation() * Inverse(FromEuler(applied.turn)) *
                            FromEuler(offset.turn));
    // Both go through Visible, so the division takes back exactly what was multiplied on before,
    // even for a stretch of 0.
    const Vec3f old = Visible(applied.stretch), wanted = Visible(offset.stretch);
    object.SetLocalScale(Times(object.LocalScale(), {wanted.x / old.x, wanted.y / old.y, wanted.z / old.z}));
    applied = offset;
}
