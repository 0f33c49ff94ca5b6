/*
 * Describes the fields of clips and their events, and turns a time within a clip into an offset
 * from rest. At asks the curve how far along the motion is and scales move, turn and stretch by
 * that one number.
 */
#include "engine/view/motion/MotionClip.h"

const FieldTable& MotionEvent::Fields()
{
    static const FieldTable table = FieldTable::Of<MotionEvent>("MotionEvent")
                                        .Add("time", &MotionEvent::time, "Seconds from the start of the clip")
                                        .Add("method", &MotionEvent::method, "What is called")
                                        .Add("argument", &MotionEvent::argument, "A text for it");
    return table;
}

const FieldTable& MotionClip::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MotionClip>("MotionClip")
            .Add("name", &MotionClip::name, "Such as Idle, Walk, Attack, Hit, Die")
            .Add("length", &MotionClip::length, "Seconds")
            .Add("loop", &MotionClip::loop, "Begins again at its end")
            .Add("poses", &MotionClip::poses, "Moves in so many steps a second; 0 for smoothly")
            .Add("move", &MotionClip::move, "How far the object is moved where the curve is 1")
            .Add("turn", &MotionClip::turn, "How many degrees it is turned where the curve is 1")
            .Add("stretch", &MotionClip::stretch, "How large it is where the curve is 1")
            .Add("curve", &MotionClip::curve, "The way through the clip, from time 0 to 1")
            .Add("events", &MotionClip::events, "Methods that are called on the way");
    return table;
}

MotionOffset MotionClip::At(float time) const
{
    // The curve runs from 0 to 1 whatever the length: 0.5 seconds into a clip of 2 asks for 0.25.
    // A clip without length stands at its end, which also avoids dividing by 0.
    const float way = curve.Value(length > 0 ? time / length : 1);
    // Rest is 0 for move and turn but 1 for stretch: a stretch of 3 at way 0.5 gives 2. Unclamped,
    // so a curve above 1 overshoots in all three alike.
    return {move * way, turn * way, LerpUnclamped(Vec3f{1, 1, 1}, stretch, way)};
}
