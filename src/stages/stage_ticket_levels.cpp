/*
 * Defines the table class that the header declares through its macro.
 */
#include "stages/stage_ticket_levels.h"

DEFINE_CLASS(StageTicketMaxLevelTable)
