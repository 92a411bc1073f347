/*
 * Draws a puppet, by default the first found below the object, with its box moved down by half the
 * object's height.
 */
#include "platform/widgets/puppet_view.h"

#include "platform/widgets/canvas.h"

DEFINE_CLASS(PuppetView)

void PuppetView::OnEnable()
{
    if (!puppet) puppet = object().GetBelow<Puppet>();
}

void PuppetView::Draw(Canvas& canvas)
{
    if (!puppet) return;
    auto [texture, box] = puppet->Draw(canvas.Sharpness());
    box.bottom -= object().size.y / 2;
    if (texture) canvas.Draw(texture, box, color);
}
