/*
 * Defines the camera's class information and has no other code.
 */
#include "platform/camera.h"

DEFINE_CLASS(Camera)
