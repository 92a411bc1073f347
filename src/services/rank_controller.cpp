/*
 * Hides the ranking board, and its mask if one is set.
 */
#include "services/rank_controller.h"

DEFINE_CLASS(RankController)

void RankController::Close()
{
    if (BoardMask) BoardMask->SetActive(false);
    object().SetActive(false);
}
