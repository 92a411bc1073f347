#include "account/log_entry.h"

DEFINE_CLASS(LogTable)
