/*
 * Holds the class definition of the abstract action, whose subclasses supply Execute().
 */
#include "ui/ui_action.h"

DEFINE_CLASS(UIAction)
