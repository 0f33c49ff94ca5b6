/*
 * Shifts the start and the end of each shot by the same random offset.
 */
#include "game/skills/volleys/FallEngine.h"

Vec3f FallEngine::RandomP(int32_t range)
{
    // With a range of 10, a draw of 50 gives 0.5 * 0.8 * 10 = 4.
    const auto draw = [&] { return float(random.Next(-100, 100)) / 100 * 0.8f * float(range); };
    // Braces evaluate in order, so x takes the first draw and z the second.
    return {draw(), 0, draw()};
}

void FallEngine::Launch(Item& item)
{
    const Vec3f offset = RandomP(skill->range);
    Qel::Pose origin = PoseOf(GetOrigin(NextMember()));
    origin.position += offset;
    item.target = GetPosition() + offset;
    item.shot.Launch(origin, Qel::Flight::PointToPoint(origin.position, item.target, skill->speed));
}
