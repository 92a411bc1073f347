// How many entry tickets the account can hold at each level of their store.
#pragma once

#include "units/level_tables.h"

STORE_LEVEL_TABLE(StageTicketMaxLevel, spec_stage_ticket_max_size)
