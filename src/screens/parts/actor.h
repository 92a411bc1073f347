// A moving body in the interface, as large as the object that holds it, and in place of what was in there.
#pragma once

#include <string>

class SceneObject;

// The puppet of this name; none empties the place.
SceneObject* ShowActor(SceneObject& frame, const std::string& puppet);
