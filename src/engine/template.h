// Templates and scenes are XML files that describe a tree of objects:
//
//   <Object size="860 520">
//     <UIDefaultConfirm title="Title" description="Description"/>     a behaviour with its fields
//     <Object name="Title" at="0 190"><Label font="title"/></Object>     a child with a label
//     <Use template="Button" name="Yes" at="200 -180" text="Common_Yes" onClick="UIDefaultConfirm.OnClick_YES"/>
//   </Object>
//
// Objects. An object takes `name`, `at`, `size`, `scale`, `angle`, `active`, `layer` and `permanent`;
// all but the name may be left out. What stands inside are its behaviours, named as their classes,
// and its children. Without a size it is as large as its sprite or texture. Place and size may count from
// the parent's box:
//
//   size="*-48 120"          the parent's width less 48, and 120 high; "* *" is as large as the parent
//   at="right-24 top-32"     24 units within its right edge and 32 below its upper one; "left" and "bottom" too
//
// A scene, and the top of a template, count from the screen.
//
// Fields. A field that points at an object or behaviour takes a path such as "Title/Icon", sought
// below the object, then below those above it, then anywhere in the template; "." is the object itself
// and "/" the template's top. It may also take the resource path of another template. A field that
// points at an asset takes its resource path, a list of handlers "Class.Method"
// (event_list.h), any other list its values between commas, where "Slots/*" stands for all children of
// "Slots". A field that is a record stands inside as an element of its name, and a list of records as one
// such element for each:
//
//   <TimeController><countdowns key="AutoSkill" allSeconds="600"/><countdowns key="GameSpeedUp"/></TimeController>
//
// Use places another template and adds what stands inside it; one without a folder is a shared part, from
// resources/UI/Parts. Where the other template writes {text} in place of a value, `text` is a parameter:
// Use may give it, and without one the attribute counts as left out, or with {font=button} is "button". The part
// "Button" is like this:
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

// Reads a template from its text. Each mistake is one line "file:line: what is wrong" in `problems`; none
// comes back when the text is no XML or its top is no object. `onMade` hears of the tree before its fields are
// set, so that files may point at each other.
std::unique_ptr<SceneObject> ReadTemplate(std::string_view text, const std::string& file,
                                          std::vector<std::string>& problems,
                                          const std::function<void(SceneObject&)>& onMade = {});
// Reads a data asset: one element, named as its class, with its fields as above.
DataAsset* ReadAsset(std::string_view text, const std::string& file, std::vector<std::string>& problems,
                     const std::function<void(DataAsset&)>& onMade = {});
