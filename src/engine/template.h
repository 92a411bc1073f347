// Reads templates and scenes. These are XML files that describe a tree of scene objects:
//
//   <Object size="860 520">
//     <UIDefaultConfirm title="Title" description="Description"/>        a behaviour with its fields
//     <Object name="Title" at="0 190"><Label font="title"/></Object>     a child object with a label
//     <Use template="Button" name="Yes" at="200 -180" text="Common_Yes" onClick="UIDefaultConfirm.OnClick_YES"/>
//   </Object>
//
// Objects. The attributes of an object are `name`, `at`, `size`, `scale`, `angle`, `active`, `layer` and `permanent`.
// All of them are optional. The elements inside are its behaviours, which have the names of their classes, and its
// child objects. Position and size are in units, and the position counts from the centre of the parent to the object's
// own centre. They can also depend on the size of the parent:
//
//   size="*-48 120"          the width of the parent minus 48, and a height of 120; "* *" is the size of the parent
//   at="right-24 top-32"     24 units left of the parent's right edge, 32 below its top edge; also "left" and "bottom"
//
// An object without a size is as large as its sprite or texture. The parent of a template's top object is the screen.
//
// Fields. The attributes of a behaviour are its fields:
//   - A field for an object or a behaviour takes a path such as "Title/Icon", which can begin below the object itself,
//     below one of its parents, or anywhere in the template. "." is the object itself and "/" the top object of the
//     template. The path of another template is possible, too.
//   - A field for a data asset takes its resource path.
//   - A HandlerList takes "Class.Method" (handler_list.h).
//   - Any other list takes its values with commas between them. "Slots/*" stands for all children of "Slots".
//   - A record is an element with the name of the field, inside the behaviour. A list of records has several of them:
//
//   <TimeController><countdowns key="AutoSkill" allSeconds="600"/><countdowns key="GameSpeedUp"/></TimeController>
//
// Use. This element inserts another template, and adds to it what is inside the element. A template without a folder is
// in resources/UI/Parts. Templates can have parameters: for an attribute with {text}, <Use> can set `text`. If it
// doesn't, the attribute is ignored. {font=button} has the default value "button". The part "Button" looks like this:
//
//   <Object size="300 112">
//     <Button onClick="{onClick}"/>
//     <Object name="Label" size="*-48 *-40"><Label term="{text}" font="{font=button}"/></Object>
//   </Object>
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class DataAsset;
class SceneObject;

// Creates the objects of a template from its text. Adds a message such as "file:12: what is wrong" to `problems` for
// each mistake. Returns `nullptr` if the text isn't XML or doesn't begin with an object. Calls `onMade` with the top
// object before the fields are set, so that templates can refer to each other.
std::unique_ptr<SceneObject> ReadTemplate(std::string_view text, const std::string& file,
                                          std::vector<std::string>& problems,
                                          const std::function<void(SceneObject&)>& onMade = {});
// Creates a data asset from its text, which is a single element with the name of the asset's class. Its fields are
// written like those of a behaviour. The other parameters are those of ReadTemplate().
DataAsset* ReadAsset(std::string_view text, const std::string& file, std::vector<std::string>& problems,
                     const std::function<void(DataAsset&)>& onMade = {});
