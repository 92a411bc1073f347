/*
 * Passes the language that Translation names as next to the app's preferences.
 */
#include "ui/change_language_action.h"

#include "app/app_preferences.h"
#include "app/translation.h"

DEFINE_CLASS(ChangeLanguageAction)

void ChangeLanguageAction::Execute()
{
    AppPreferences::SetLanguage(Translation::nextLanguage());
}
