// Templates and scenes are XML files that describe a tree of objects:
//
//   <Object size="860 520">
//     <UIDefaultConfirm title="Title" description="Description"/>     a behaviour with its fields
//     <Object name="Title" at="0 190"><Label font="40"/></Object>     a child with a label
//     <Use template="Parts/Button" name="Yes" at="200 -180" text="Common_Yes" onClick="UIDefaultConfirm.OnClick_YES"/>
//   </Object>
//
// An object takes `name`, `at`, `size`, `scale`, `angle`, `active` and `layer`. A field that points at
// an object or behaviour takes a path, one that points at an asset its resource path, a list of
// handlers "Class.Method". `Use` places another template; what else it names there goes to the
// parameters that the other template declares.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class DataAsset;
class SceneObject;

class Template {
public:
    // Reads a template from its text. Each mistake is one line "file:line: what is wrong" in
    // `problems`; none comes back when the text is no XML or its top is no object.
    static std::unique_ptr<SceneObject> Read(std::string_view text, const std::string& file,
                                             std::vector<std::string>& problems);
    // Reads a data asset: one element, named as its class, whose attributes are its fields.
    static DataAsset* ReadAsset(std::string_view text, const std::string& file, std::vector<std::string>& problems);
};
