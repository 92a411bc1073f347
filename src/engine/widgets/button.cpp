/*
 * Runs a button's click handlers and animates its press. OnPress sets the value to 1 at once and
 * starts the updates, which stop while the finger stays down. Lifting it starts them again until
 * the value has fallen to 0.
 */
#include "engine/widgets/button.h"

#include "engine/box_collider.h"
#include "engine/widgets/current.h"
#include "engine/widgets/sprite.h"

#include <algorithm>

DEFINE_CLASS(Button)

void Button::SetNormalSprite(const std::string& name)
{
    if (auto* sprite = object().Get<Sprite>()) sprite->sprite = name;
}

void Button::OnWake()
{
    object().GetOrAdd<BoxCollider>();
}

void Button::OnDisable()
{
    // Otherwise a button disabled under the finger would still look pressed when it's enabled
    // again.
    isDown = false;
    pressed = 0;
    StopRealTimeUpdate();
}

void Button::OnClick()
{
    const Current<Button> scope(current, this);
    onClick.Execute();
}

void Button::OnPress(bool down)
{
    isDown = down;
    if (isDown) pressed = 1; // respond in the same frame
    StartRealTimeUpdate();
}

void Button::OnRealTimeUpdate(float realSeconds)
{
    // Falls from 1 to 0 in 0.12 seconds.
    if (!isDown) pressed = std::max(pressed - realSeconds / 0.12f, 0.0f);
    if (isDown || pressed == 0) StopRealTimeUpdate();
}
