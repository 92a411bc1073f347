/*
 * Both behaviours turn the object on from its current rotation, one by a share for each frame, the
 * other by whole steps.
 */
#include "ui/widgets/rotation.h"

#include "engine/game_time.h"

DEFINE_CLASS(Rotate)
DEFINE_CLASS(SteppedRotation)

void Rotate::OnUpdate()
{
    // With 90 degrees, a rate of 2 and a frame of 0.02 seconds, the turn is 3.6 degrees.
    object().rotation = object().rotation * Quaternion::FromAngles(axis * (GameTime::delta * rate));
}

void SteppedRotation::OnUpdate()
{
    if (rotation == Vector3{}) return;
    if (delta < dim) {
        delta += GameTime::delta;
        return;
    }
    delta = 0;
    object().SetWorldRotation(Quaternion::FromAngles(object().WorldRotation().Angles() + rotation));
}
