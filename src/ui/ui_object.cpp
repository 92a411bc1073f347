#include "ui/ui_object.h"

DEFINE_CLASS(UIObject)
