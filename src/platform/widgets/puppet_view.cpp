#include "platform/widgets/puppet_view.h"

DEFINE_CLASS(PuppetView)

void PuppetView::OnEnable()
{
    if (!puppet) puppet = object().GetBelow<Puppet>();
}

void PuppetView::Draw(Canvas& canvas)
{
    if (!puppet || !puppet->SharedPicture()) return;
    static std::vector<PictureCorner> corners;
    corners = puppet->Mesh();
    for (PictureCorner& corner : corners) corner.at.y -= object().size.y / 2;
    canvas.DrawPieces(*puppet->SharedPicture(), corners, color);
}
