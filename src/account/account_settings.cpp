/*
 * Holds the source-file part of the class definition for AccountSettings.
 */
#include "account/account_settings.h"

DEFINE_CLASS(AccountSettings)
