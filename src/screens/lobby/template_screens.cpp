/*
 * Defines three screen classes that inherit all their behaviour.
 */
#include "screens/lobby/template_screens.h"

DEFINE_CLASS(UISystemMessageWarning)
DEFINE_CLASS(UIDispatchModule)
DEFINE_CLASS(UIDispatchWindow)
