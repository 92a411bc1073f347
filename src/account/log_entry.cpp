#include "account/log_entry.h"

DEFINE_CLASS(LogTable)

void LogReference::SubInitializeData(const LogScheme& scheme)
{
    model = scheme.model;
}
