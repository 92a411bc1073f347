/*
 * Keeps a list of the enabled renderers, sorts those that a camera sees and lets them draw through
 * a WorldCanvas, which projects places in the world onto the interface. Standing pictures are
 * projected at one point and scaled evenly, while lying ones have each corner projected, so that
 * they follow the perspective. The working vectors are static and refilled on each call, so
 * drawing has to stay on one thread.
 */
#include "engine/world/world_view.h"

#include "engine/screen.h"

#include <algorithm>
#include <cmath>

DEFINE_CLASS(WorldRenderer)
DEFINE_CLASS(WorldView)

// --- WorldRenderer

void WorldRenderer::OnEnable()
{
    // A subclass that overrides OnEnable has to call this one, or it's never drawn.
    list.push_back(this);
}

void WorldRenderer::OnDisable()
{
    // The list holds plain pointers that Draw follows, so a renderer has to leave it before it's
    // destroyed.
    std::erase(list, this);
}

Color WorldRenderer::Toned(Color color) const
{
    const float intensity = material.Get<float>("_ToneIntensity");
    const Color tone = material.Get<Color>("_ToneColor");
    // With an intensity of 0.25, an own value of 1 and a tone of 0 give 0.75.
    const auto mix = [intensity](float own, float toned) { return own * (1 - intensity) + toned * intensity; };
    return {mix(color.r, tone.r), mix(color.g, tone.g), mix(color.b, tone.b),
            color.a * material.Get<float>("_DissolveStep")};
}

// --- WorldView

void WorldView::Draw(Canvas& canvas)
{
    if (!camera) return;
    struct Seen {
        int order;
        float depth;
        WorldRenderer* renderer;
    };
    static std::vector<Seen> seen;
    seen.clear();
    const Vector3 eye = camera->object().WorldPosition(), ahead = camera->object().Forward();
    const bool seesBackground = camera->object().layer == background;
    for (WorldRenderer* renderer : WorldRenderer::list) {
        if ((renderer->object().layer == background) != seesBackground) continue;
        // Measures along the camera's direction, not in a straight line: a place 3 metres aside
        // and 4 ahead has depth 4, not 5.
        const float depth = Dot(renderer->object().WorldPosition() - eye, ahead);
        // Tests only the object's position, so a picture vanishes as a whole when that comes too
        // near or falls behind the camera.
        if (depth > Camera::near) seen.push_back({renderer->order, depth, renderer});
    }
    // What is drawn later covers what came before, so within an order the farthest goes first. The
    // stable sort keeps equal renderers in the list's order, so they don't swap from frame to
    // frame.
    std::ranges::stable_sort(
        seen, [](const Seen& a, const Seen& b) { return a.order != b.order ? a.order < b.order : a.depth > b.depth; });
    Camera::rendering = camera;
    WorldCanvas world(canvas, *camera);
    for (const Seen& each : seen) each.renderer->Draw(world);
    Camera::rendering = nullptr;
    // Comes last, to hide what the renderers drew beyond the camera's view.
    CoverBands(canvas);
}

// Covers the edges of the screen that the camera's view leaves free.
void WorldView::CoverBands(Canvas& canvas) const
{
    const Rect& view = camera->view;
    const Rect screen = Screen::area;
    // The view is given in shares of the screen: left 0.1 and width 0.8 on a screen 1000 wide
    // leave 100 on either side.
    const float left = view.left * screen.width, right = (1 - view.left - view.width) * screen.width;
    const float lower = view.bottom * screen.height, upper = (1 - view.bottom - view.height) * screen.height;
    if (left > 0) canvas.Box({screen.left, screen.bottom, left, screen.height}, Screen::ground);
    // Relies on the screen's area being centred on the origin, so that its right edge is at
    // -screen.left.
    if (right > 0) canvas.Box({-screen.left - right, screen.bottom, right, screen.height}, Screen::ground);
    if (lower > 0) canvas.Box({screen.left, screen.bottom, screen.width, lower}, Screen::ground);
    if (upper > 0) canvas.Box({screen.left, -screen.bottom - upper, screen.width, upper}, Screen::ground);
}

float WorldCanvas::PixelsPerMetre(Vector3 place) const
{
    return camera.UnitsPerMetre(camera.ToInterface(place).z) * canvas.Sharpness();
}

float WorldCanvas::AngleOf(Vector3 place, Vector3 direction) const
{
    // Projects a second point a short step along the direction and measures the angle between the
    // two on the screen. The result lies between -180 and 180.
    const Vector3 from = camera.ToInterface(place), to = camera.ToInterface(place + direction * 0.1f);
    return std::atan2(to.y - from.y, to.x - from.x) / degreesToRadians;
}

void WorldCanvas::DrawFacing(SDL_Texture* texture, Vector3 place, const Rect& box, Color color)
{
    const Vector3 center = camera.ToInterface(place);
    // One scale for the whole box, taken at the depth of `place`, so the picture isn't distorted.
    const float units = camera.UnitsPerMetre(center.z);
    canvas.Draw(texture,
                {center.x + box.left * units, center.y + box.bottom * units, box.width * units, box.height * units},
                color);
}

void WorldCanvas::DrawFacing(Picture& picture, Vector3 place, std::span<const PictureCorner> corners, Color color)
{
    static std::vector<PictureCorner> shown;
    const Vector3 center = camera.ToInterface(place);
    const float units = camera.UnitsPerMetre(center.z);
    shown.assign(corners.begin(), corners.end());
    for (PictureCorner& corner : shown) corner.at = Vector2{center.x, center.y} + corner.at * units;
    canvas.DrawPieces(picture, shown, color);
}

// Divides a large picture into pieces, because each piece is drawn flat. A single piece would look distorted where the
// ground recedes from the camera, and be slow to draw without a graphics card.
void WorldCanvas::DrawLying(Picture& picture, Vector3 place, Vector3 forward, Vector2 size, Color color, float fill,
                            bool isRepeated)
{
    static constexpr float piece = 2; // metres
    static std::vector<PictureCorner> corners;
    // Dropping the height keeps the picture level even if `forward` is tilted. `aside` points to
    // the right of it: ahead (0, 0, 1) gives (1, 0, 0).
    const Vector3 ahead = Vector3{forward.x, 0, forward.z}.Normalized(), aside{ahead.z, 0, -ahead.x};
    const auto corner = [&](float x, float y, float onY) {
        // `place` is the middle: with a length of 4 metres, y = 0 lies 2 metres ahead and y = 1
        // lies 2 metres behind.
        const Vector3 at = place + aside * ((x - 0.5f) * size.x) + ahead * ((0.5f - y) * size.y);
        const Vector3 seen = camera.ToInterface(at);
        return PictureCorner{{seen.x, seen.y}, {x, onY}};
    };
    // A length of 5 metres takes 3 pieces; even a length of 0 takes one.
    const auto count = [](float length) { return std::max(static_cast<int>(std::ceil(length / piece)), 1); };
    // A strip 1 metre wide and 3.4 long gets 3 pictures, each stretched slightly to fill it.
    const int pictures = isRepeated ? std::max(static_cast<int>(std::lround(size.y / size.x)), 1) : 1;
    const int columns = count(size.x), rows = count(size.y / pictures);
    corners.clear();
    for (int each = 0; each < pictures; ++each)
        for (int row = 0; row < rows; ++row)
            for (int column = 0; column < columns; ++column) {
                // Row 0 is at the picture's upper edge, which lies farthest ahead.
                const auto down = [&](int edge) { return 1 - fill + fill * edge / rows; };
                const auto across = [&](int edge) { return static_cast<float>(edge) / columns; };
                // Converts a share of one picture to a share of the whole length: the middle of
                // the second of 4 pictures is at (1 + 0.5) / 4 = 0.375.
                const auto along = [&](float onY) { return (each + onY) / pictures; };
                // With a fill of 0.5 and two rows, the edges are at 0.5, 0.75 and 1, so only the
                // lower half of each picture is drawn.
                const float left = across(column), right = across(column + 1), upper = down(row), lower = down(row + 1);
                corners.insert(corners.end(), {corner(left, along(upper), upper), corner(right, along(upper), upper),
                                               corner(right, along(lower), lower), corner(left, along(lower), lower)});
            }
    canvas.DrawPieces(picture, corners, color);
}

void WorldCanvas::DrawSector(Picture& picture, Vector3 place, Vector3 forward, float radius, float degrees, Color color)
{
    static constexpr float step = 12; // degrees of the arc that each straight edge replaces
    static std::vector<PictureCorner> corners;
    const Vector3 ahead = Vector3{forward.x, 0, forward.z}.Normalized(), aside{ahead.z, 0, -ahead.x};
    const auto corner = [&](float share, float degree) {
        const float angle = degree * degreesToRadians, x = share * std::sin(angle), y = share * std::cos(angle);
        const Vector3 seen = camera.ToInterface(place + aside * (x * radius) + ahead * (y * radius));
        // Maps the circle onto the picture: straight ahead is the middle of its upper edge, (0.5,
        // 0), and 90 degrees is the middle of its right edge, (1, 0.5).
        return PictureCorner{{seen.x, seen.y}, {0.5f + x / 2, 0.5f - y / 2}};
    };
    corners.clear();
    // Each piece joins the centre to three points on the arc and so spans up to 24 degrees. A
    // sector of 90 takes four, the last with points at 72, 84 and 90. If 12 degrees or less
    // remain, the last two points coincide and leave a triangle.
    for (float from = 0; from < degrees; from += 2 * step)
        corners.insert(corners.end(), {corner(0, 0), corner(1, from), corner(1, std::min(from + step, degrees)),
                                       corner(1, std::min(from + 2 * step, degrees))});
    canvas.DrawPieces(picture, corners, color);
}
