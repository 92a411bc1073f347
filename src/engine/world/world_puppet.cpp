/*
 * Draws a puppet as a picture that faces the camera and measures distances to it, converting
 * between the puppet's units, metres and the screen.
 */
#include "engine/world/world_puppet.h"

#include "engine/puppet.h"

#include <limits>

DEFINE_CLASS(WorldPuppet)

void WorldPuppet::OnEnable()
{
    Super::OnEnable();
    if (!puppet) puppet = object().GetBelow<Puppet>();
}

float WorldPuppet::DistanceTo(Vector2 place, const Camera& camera) const
{
    if (!puppet) return std::numeric_limits<float>::max();
    const Vector3 feet = camera.ToInterface(object().WorldPosition());
    // Screen units per unit of the puppet. If this is 0.5, a point 10 screen units from the feet
    // is 20 units away for the puppet, and the distance it returns is halved again.
    const float perUnit = camera.UnitsPerMetre(feet.z) * object().WorldScale().y / Puppet::unitsPerMetre;
    return puppet->DistanceTo((place - Vector2{feet.x, feet.y}) * (1 / perUnit)) * perUnit;
}

void WorldPuppet::Draw(WorldCanvas& canvas)
{
    if (!puppet) return;
    const Vector3 place = object().WorldPosition();
    const float metres = object().WorldScale().y / Puppet::unitsPerMetre;
    const float pixelsPerUnit = canvas.PixelsPerMetre(place) * metres;
    const auto draw = [&](bool white, Color color) {
        const auto [texture, box] = puppet->Draw(pixelsPerUnit, white);
        const Rect inMetres{box.left * metres, box.bottom * metres, box.width * metres, box.height * metres};
        if (texture) canvas.DrawFacing(texture, place, inMetres, color);
    };
    const float left = material.Get<float>("_DissolveStep"), tone = material.Get<float>("_ToneIntensity");
    draw(false, Color{}.WithAlpha(left));
    // Lays a second, white picture in the tone's colour over the first. Its alpha includes `left`,
    // so it dissolves together with the figure.
    if (tone > 0) draw(true, material.Get<Color>("_ToneColor").WithAlpha(left * tone));
    if (puppet->hurt > 0) draw(true, Color{}.WithAlpha(left * puppet->hurt * 0.35f));
}
