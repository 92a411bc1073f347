// Shows the animated picture of a unit (its puppet) in the interface.
#pragma once

#include <string>

class SceneObject;

// Replaces the children of `frame` with a puppet from resources/Puppets, which becomes as large as `frame`. If the name
// is empty or unknown, leaves `frame` empty and returns `nullptr`.
SceneObject* ShowActor(SceneObject& frame, const std::string& puppet);
