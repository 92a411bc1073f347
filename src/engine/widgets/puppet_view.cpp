/*
 * Draws a puppet into its object's box, scaled so that 256 drawn units fill the object's height.
 */
#include "engine/widgets/puppet_view.h"

#include "engine/widgets/canvas.h"

DEFINE_CLASS(PuppetView)

void PuppetView::OnEnable()
{
    if (!puppet) puppet = object().GetBelow<Puppet>();
}

void PuppetView::Draw(Canvas& canvas)
{
    constexpr float square = 256, belowFeet = 10;
    if (!puppet) return;
    const float scale = object().size.y / square;
    const auto [texture, box] = puppet->Draw(canvas.Sharpness() * scale);
    // Unscaled, a box with its bottom at 0 starts at 10 - 128 = -118, below the object's middle.
    if (texture)
        canvas.Draw(
            texture,
            {box.left * scale, (box.bottom + belowFeet - square / 2) * scale, box.width * scale, box.height * scale},
            color);
}
